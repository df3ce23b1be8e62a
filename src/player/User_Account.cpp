// Who the player is to the back ends, and what becomes of their data when that changes.
#include <algorithm>
#include <cctype>
#include <filesystem>

#include "account/gamecenter/PGSSaveManager.h"
#include "account/ThirdPartyLoginManager.h"
#include "activities/TimeActivityControllerManager.h"
#include "adverts/AdPosters.h"
#include "analytics/Report.h"
#include "analytics/reports/BuryingPointMgr.h"
#include "app/device/IDs.h"
#include "app/device/SdkManager.h"
#include "config/RemoteConfig.h"
#include "core/Call.h"
#include "core/DebugView.h"
#include "core/SerialQueue.h"
#include "db/Database.h"
#include "db/DBManager.h"
#include "db/OldTexts.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/loop/Loop.h"
#include "experiments/VXEventMgr.h"
#include "player/User.h"
#include "player/UserPrefs.h"
#include "player/Visit.h"
#include "records/RemoteConfig.pb.h"
#include "rewards/BackpackManager.h"
#include "social/LeaderboardDBManager.h"
#include "storage/StorageManager.h"

namespace player {

using core::DateTime;

// Both values are assigned before the flush, so that the token and the id it belongs to are
// written out together.
void User::SetUserInfo(const std::string& sessionToken, const std::string& userId) {
  Token = sessionToken;
  QNServer_UserID = userId;
  storage::StorageManager::Instance().FlushPendingSqliteWrites();
}

void User::ClearLegacyChannelData() {
  ChannelName = "", ChannelUid = "", ChannelEmail = "", ChannelHeadUrl = "", ChannelToken = "";
}

// Either renumbers the type of an id that is already stored, or takes a new id from the device.
// UserUpdateUUIDTypeCode marks types in the present numbering, and is set on both ways.
void User::GenerateCustomerUserId() {
  if (!CUID->empty() && !CUIDType->empty()) {
    int type = 0;
    // The renumbering may run only once: an old 3 becomes 1, and a second pass would turn that 1
    // into 6. A type that isn't a number is left alone.
    if (UserUpdateUUIDTypeCode >= 1 || !db::ParseInto(CUIDType.Get(), type)) return;
    // The kinds were numbered otherwise once: 6 is none.
    int now = type == 0 ? 0 : type == 3 ? 1 : type == 5 ? 2 : type == 6 ? 3 : 6;
    UserUpdateUUIDTypeCode = 1;
    CUIDType = std::to_string(now);
    return;
  }
  app::SdkManager::Instance().OnInitIdsSDK();
  const app::CustomerId device = app::IDs::Instance().GetCUID();
  // Nothing is stored or marked without an id, so a later call can try again.
  if (device.id.empty()) return;
  UserUpdateUUIDTypeCode = 1;
  CUID = device.id;
  CUIDType = std::to_string(int(device.type));
}

// Holds events back only if the remote config is there, its switch is on and the player is tagged
// as reinstalled. Without a config they are posted.
bool User::IsPostEventToPlatform() const {
  const auto* remote = config::RemoteConfig::Instance().Data();
  return !(remote && remote->isswitchfilterdupuser() && Tag == int(UserTag::reinstallUser));
}

namespace {

// Matches whole words between underscores, in either case: US becomes _US_ and is found in a_us_b,
// but not in a_usa_b. An empty fragment matches nothing, where a plain search would find it
// everywhere.
bool ContainsWord(std::string fragment, std::initializer_list<std::string> sources) {
  if (fragment.empty()) return false;
  if (!(fragment.starts_with('_') && fragment.ends_with('_'))) fragment = "_" + fragment + "_";
  // Taken as unsigned char because std::tolower is undefined for negative values, which a plain
  // char can hold for letters beyond ASCII.
  auto sameLetter = [](unsigned char a, unsigned char b) { return std::tolower(a) == std::tolower(b); };
  return std::any_of(sources.begin(), sources.end(), [&](const std::string& source) {
    return std::search(source.begin(), source.end(), fragment.begin(), fragment.end(), sameLetter) !=
           source.end();
  });
}

}  // namespace

void User::UpdateCampaignRelatedSystems() {
  adverts::Poster_AdsIAP::Instance().InitSuccessUseLocalValue();
  experiments::VXEventMgr::Instance().SetUserCampaign();
}

bool User::CheckCampaignContainData(std::string_view fragment) const {
  return ContainsWord(std::string(fragment), {UserCampaign, UserServerCampaign, AfDeepLinkCampaign});
}
// The first source is the preference that UserPrefs::GetAppFlyerEventAndSave writes, read anew at
// each call.
bool User::CheckMediaSourceContainData(std::string_view fragment) const {
  return ContainsWord(std::string(fragment), {player::UserPrefs::GetString("user_property_af_media_source"),
                                              UserServerContributor1MediaSource, AfDeepLinkMediaSource});
}
bool User::CheckAfAdContainData(std::string_view fragment) const {
  return ContainsWord(std::string(fragment),
                      {player::UserPrefs::GetString("user_property_af_ad"), UserServerAfAd});
}

// AppTime and the two dates after it are in UTC, as the player's clock compares them with UtcNow;
// the login and exit times are local. Setting AppTime and LastUpdateAppTimeDate together leaves no
// time away to be added.
void User::ResetDateTime() {
  DateTime now = DateTime::Now();
  AppTime = DateTime::UtcNow();
  LastUpdateAppTimeDate = DateTime::UtcNow();
  LastRequestUserPurchaseTypeDate = DateTime::UtcNow();
  DateOfExitTime = now;
  LoginDateTime = now.Date();
  LoginTime = now;
  DailyFirstLaunchTime = now;
}

void User::ResetLocalUserDatas() {
  struct Clearing {
    bool& flag;
    // Sets the flag and remembers what it was, so that the destructor restores it on any way out,
    // and a flag that was already set stays set. It must be declared after flag, since members are
    // initialised in that order.
    const bool before = std::exchange(flag, true);
    ~Clearing() { flag = before; }
  } clearing{IsClearingUserData};
  // Consent, and when the game was installed again, belong to the device.
  DateTime consent = FirstCmpShowAppTime, reinstall = ReinstallTime;
  storage::StorageManager::Instance().ForgetAll();
  UserBaseDB::ResetData();  // first, as it deletes every preference
  for (db::PrefsDB* store : db::PrefsDB::All()) {
    // The base store was reset above, so its values are skipped here, but its tables still need
    // clearing.
    if (store != static_cast<UserBaseDB*>(this)) {
      for (db::PrefsDataBase* value : store->Values()) value->Reset();  // what stores keep, too
      store->ResetData();
    }
    for (db::RowsBase* table : store->Tables()) table->Clear();
  }
  ResetDateTime();
  Visit::Instance().Forget();
  // Put back only after the stores are reset, which would otherwise wipe them again.
  FirstCmpShowAppTime = consent;
  ReinstallTime = reinstall;
  social::LeaderboardDBManager::Instance().ClearAll();
  rewards::BackpackManager::Instance().ClearAll();
  rewards::BackpackManager::Instance().Init();  // with the items of a new player
  activities::TimeActivityControllerManager::Instance().ClearAll();
  // The player before and all that replaces them, in one.
  if (storage::StorageManager::Instance().Commit()) engine::Preferences::Save();
  // That of the player before would fill the gaps, should this one's be damaged.
  if (const auto connection = db::DBManager::Instance().Connection()) db::DeleteCopy(*connection);
  m_hasCopy = false;
  core::EventDispatcher::Notify(event::OnChannelUpdateData);
}

// An invalid session only resets the token, and a failure is only reported. Just a real success
// goes on to wipe the device and quit, with the cloud save deleted before the channels log out.
void User::DeleteAccount(bool success, std::string_view reason, int) {
  if (success && reason == "account.invalid_session") {
    // The session has ended, not the account: the next one finds everything.
    Token = "1";
    return;
  }
  analytics::Report(success ? "AccountDeletion_Success" : "AccountDeletion_Fail");
  if (!success) return;
  IsDeleteAccount = false;
  core::Call<&account::PGSSaveManager::DeleteCloudSave>();
  account::ThirdPartyLoginManager::Instance().OnLogOutAllChannels();
  IsClearingUserData = true;  // for good: nothing may write the old data again
  engine::Preferences::DeleteAll();
  engine::Preferences::Save();
  CloseDBAndDeleteFiles();
  engine::Loop::Quit();
}

// What may still write is stopped first, then the database manager is shut down, and only then are
// files deleted, so that none is removed while in use.
void User::CloseDBAndDeleteFiles() {
  storage::StorageManager::Instance().StopForGood();
  analytics::BuryingPointMgr::Instance().OnDestroy();
  core::SerialQueue::Finish();
  db::DBManager::Instance().OnDestroy();
  // Databases come with companions, and with a copy of what was damaged once.
  std::error_code error;
  // With the error code, a folder that can't be opened gives an empty walk instead of an
  // exception.
  for (const auto& entry : std::filesystem::directory_iterator(engine::Files::PersistentFolder(), error)) {
    std::string name = entry.path().filename();
    // A prefix also catches companions such as games.db-wal, while files without any are matched
    // by their whole name.
    bool isPlayers = name.starts_with("games.db") || name.starts_with("gameevents.db") ||
                     name == "OneShot.byte" || name == "RecordLevelData.bytes" ||
                     name == "backpackItems.bin" || name == "restore_board_marker.txt" ||
                     name.starts_with("preferences.");
    if (isPlayers && !engine::Files::Delete(entry.path())) {
      core::DebugView::Assert("[CleanUp] delete failed " + entry.path().string());
    }
  }
}

}  // namespace player
