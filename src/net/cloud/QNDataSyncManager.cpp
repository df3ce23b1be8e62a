#include "net/cloud/QNDataSyncManager.h"

#include <algorithm>

#include "account/gamecenter/PGSSaveManager.h"
#include "account/QNLoginManager.h"
#include "account/returning/UserProgressRestoreManager.h"
#include "account/windows/UICtrlAccountDataLoading.h"
#include "analytics/Report.h"
#include "app/AppEvents.h"
#include "app/AppStateManager.h"
#include "app/device/Platform.h"
#include "app/LevelEntry.h"
#include "app/LoadingManager.h"
#include "board/map/BoardEvents.h"
#include "boosters/BoosterEvents.h"
#include "core/utils/Screen.h"
#include "core/While.h"
#include "db/DBManager.h"
#include "engine/loop/Time.h"
#include "level/EndOfLevel.h"
#include "level/windows/LevelWindowEvents.h"
#include "net/cloud/CloudSyncData.h"
#include "net/cloud/DbServerManager.h"
#include "net/cloud/Lessons.h"
#include "net/cloud/OtherGame.h"
#include "net/QNRequestHelper.h"
#include "player/User.h"
#include "records/GoodsPurchase.pb.h"
#include "records/LevelConfig.pb.h"
#include "shop/purchase/PaidGoods.h"
#include "storage/StorageManager.h"
#include "ui/core/GUIManager.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/UICtrlCommonConfirmTip.h"

namespace net {

using namespace Game::Proto;
using account::UserProgressRestoreManager;
using app::AppStateManager;
using player::User;
using storage::CsDataPriority;
using storage::UserDataType;

namespace {

constexpr float kFirstPause = 5, kLongestPause = 300, kShortestPause = 2;  // seconds
constexpr int kUntilSavedGame = 2;  // failures, each of them twice the same question
constexpr int kUntilHalfAGame = 3;  // pulls that broke off in between

// How far a player is. What was bought comes along in any case: it only decides between equals.
struct Progress {
  int level = 0, coins = 0, purchases = 0;
  auto operator<=>(const Progress&) const = default;
};

Progress ProgressHere() {
  const User& user = User::Instance();
  return {user.MaxLevel, user.Gems, int(user.Purchases().size())};
}
Progress ProgressOf(const DbPullData& pull) {
  const auto purchases = pull.Find<ConfGoodsPurchaseInfo>(UserDataType::goodspurchaseinfo);
  const auto level = pull.Find<ConfLevelConfigData>(UserDataType::level_config);
  const auto coins = pull.Find<ConfGemsData>(UserDataType::user_goldcount);
  return {level ? level->maxlevel() : 0, coins ? coins->goldcount() : 0,
          purchases ? purchases->list_size() : 0};
}

// What a player's progress is made of: it changes with all that matters.
constexpr UserDataType kProgress[] = {UserDataType::level_config, UserDataType::user_goldcount,
                                      UserDataType::backpack, UserDataType::minibuild};

// These keep what is further, here or there, and are taken in any case.
bool KeepsTheFurther(UserDataType type) {
  return type == UserDataType::level_config || type == UserDataType::minibuild ||
         type == UserDataType::userversion;
}

bool IsNews(const DbPullData& pull, UserDataType type) {
  const auto at = pull.records.find(type);
  return at != pull.records.end() && !at->second.empty() && KnownRecord::Of(type).IsNews(at->second);
}

// Here, since the cloud last held what is here. It may have that without an answer, and another phone go on from it.
bool HasChanged(const DbPullData& pull, UserDataType type) {
  const CloudRecordState* state = CloudSyncData::Instance().Find(type);
  if (!state) return true;
  const int64_t content = ContentOf(CloudRecords::All().Find(type)->GetUploadData());
  if (state->content == content) return false;
  const auto at = pull.records.find(type);
  const bool hasArrived = at != pull.records.end() && state->version > 0 &&
                          CloudVersion::Of(at->second).LastOf(CloudVersion::ThisPhone()) == state->version;
  return !hasArrived || state->sent != content;
}
// Somebody has played here since. Items and the area also change by themselves.
bool HasGoneOn(const DbPullData& pull) {
  return HasChanged(pull, UserDataType::level_config) || HasChanged(pull, UserDataType::user_goldcount);
}

// It was on its way for long: whoever wrote it didn't know what this phone has seen there since.
bool IsOlder(const DbPullData& pull) {
  const CloudRecordState* state = CloudSyncData::Instance().Find(UserDataType::level_config);
  const auto at = pull.records.find(UserDataType::level_config);
  if (!state || at == pull.records.end()) return false;
  const CloudVersion there = CloudVersion::Of(at->second);
  const int64_t known = there.LastOf(state->phone);  // 0: a third phone came between
  return there.number > 0 && (known > 0 ? known : there.number) < state->seen;
}

bool DoesServerWin(const DbPullData& pull) {
  if (pull.Type == ObtainDbDataType::SwitchToDeviceAccount) return true;
  if (User::Instance().NeedsAccountSwitchSync) return true;  // chosen, and not here yet
  if (CloudSyncData::Instance().isCopy) return ProgressOf(pull).level > 0;
  if (std::ranges::none_of(kProgress, [&](UserDataType type) { return IsNews(pull, type); })) return false;
  const Progress there = ProgressOf(pull), here = ProgressHere();
  if (pull.Type == ObtainDbDataType::Reinstall) return there.level >= here.level;
  if (IsOlder(pull)) return there.level > here.level;
  return (there.level >= here.level && !HasGoneOn(pull)) || there > here;
}

bool IsKnown(UserDataType type) { return CloudSyncData::Instance().Find(type); }

// He has just looked around there, and stands somewhere else in a moment.
engine::Task<> SayWhyHomeChanges() {
  constexpr float kLongEnoughToRead = 1.5f;  // seconds
  if (!AppStateManager::Instance().IsMainState()) co_return;
  const account::AccountDataLoading saysIt;
  co_await engine::Seconds(kLongEnoughToRead);
  co_await engine::Until(&QNDataSyncManager::MayApply);
}

}  // namespace

bool QNDataSyncManager::MayApply() {
  const AppStateManager& states = AppStateManager::Instance();
  return states.IsLoginState() || states.IsMainState();
}

QNDataSyncManager::QNDataSyncManager() : m_untilNextTry(kFirstPause), m_pause(kFirstPause) {
  core::EventDispatcher::AddListener(app::event::OnConnectivityChanged,
                                     engine::On<&QNDataSyncManager::OnConnectivityChange>(this));
  core::EventDispatcher::AddListener(app::event::OnApplicationBackToGame,
                                     engine::On<&QNDataSyncManager::OnBackToGame>(this));
  core::EventDispatcher::AddListener(board::event::OnOperationElement,
                                     engine::On<&QNDataSyncManager::OnMove>(this));
  core::EventDispatcher::AddListener(boosters::event::OnInerBoostUsed,
                                     engine::On<&QNDataSyncManager::OnBoosterUsed>(this));
}

// The next run knows nothing of this one.
void QNDataSyncManager::OnAppQuit() {
  m_run.Cancel();
  m_pending.reset();
  m_isPulling = m_isInStep = m_isAwaitingSavedGame = m_isGameComing = m_hasMoved = false;
  m_untilNextTry = m_pause = kFirstPause;
  m_failures = m_halves = 0;
  DbServerManager::Instance().OnAppQuit();
  account::QNLoginManager::Instance().OnAppQuit();
}

void QNDataSyncManager::OnLogin() {
  CloudSyncData& data = CloudSyncData::Instance();
  const std::string& version = app::Platform::Instance().VersionCode;
  if (data.lookedThroughBy == version) return;
  for (const auto& [type, fields] : storage::StorageDictionary<int, std::string>::Pairs(data.newer.Dict())) {
    const CsDataBase* record = CloudRecords::All().Find(UserDataType(type));
    if (!record || fields.empty()) continue;
    engine::Guarded("an update of " + record->Server_Key(),
                    [&] { record->ApplyData(record->GetUploadData()); });
  }
  data.lookedThroughBy = version;
}

// ---------------------------------------------------------------- when

void QNDataSyncManager::OnConnectivityChange(bool isConnect) {
  if (!isConnect || m_isPulling || m_pending || !account::QNLoginManager::IsLoggedInDb()) return;
  if (!db::DBManager::Instance().IsOpen()) return;  // whoever can't be read here isn't new
  const User& user = User::Instance();
  if (user.IsClearingUserData) return;  // the next run is somebody else's
  OnStartSyncData(user.NeedsAccountSwitchSync ? ObtainDbDataType::AnotherOldSocialLogin
                  : user.IsReloadUser         ? ObtainDbDataType::Reinstall
                                              : ObtainDbDataType::RestartApp);
}

// What waits for him to come home is older than what he has played elsewhere since.
void QNDataSyncManager::OnBackToGame() {
  m_hasMoved = false;
  if (m_isWaitingForHome) m_run.Cancel(), m_isPulling = false;
  OnConnectivityChange(true);
}

void QNDataSyncManager::Tick() {
  if (IsInStep() || m_isPulling || m_pending || !QNRequestHelper::HasServer()) return;
  m_untilNextTry -= core::Utils::GetFixedUnscaledDeltaTime();
  if (m_untilNextTry > 0 || !app::Platform::Instance().NetworkState()) return;
  // Who has played elsewhere stands at level 1 until something comes, and be it the copy.
  const bool isInAHurry = !IsKnown(UserDataType::level_config) && m_failures <= kUntilSavedGame;
  m_untilNextTry = m_pause = isInAHurry ? kShortestPause : std::min(m_pause * 2, kLongestPause);
  account::QNLoginManager::Instance().OnConnectivityChange(true);
  OnConnectivityChange(true);
}

void QNDataSyncManager::OnNoAnswer() {
  if (++m_failures > kUntilSavedGame && !m_isAwaitingSavedGame) BringSavedGame().Start();
}

// The cloud is still asked meanwhile: he may play on for long before he is home.
engine::Task<> QNDataSyncManager::BringSavedGame() {
  const core::While isAwaiting(m_isAwaitingSavedGame);
  co_await account::PGSSaveManager::Instance().TryRestoreFromCloud();
}

bool QNDataSyncManager::IsInStep() const {
  return m_isInStep && !m_isPulling && account::QNLoginManager::IsLoggedInDb();
}

bool QNDataSyncManager::IsAccountReady() const {
  return IsInStep() || m_pending || !QNRequestHelper::HasServer() ||
         !app::Platform::Instance().NetworkState();
}

void QNDataSyncManager::OnStartSyncData(ObtainDbDataType type) {
  CloudSyncData& data = CloudSyncData::Instance();
  if (const std::string& account = User::Instance().QNServer_UserID; data.account != account) {
    data.records.Clear();
    data.account = account;
  }
  m_run.Cancel();
  m_pending.reset();
  m_isInStep = false;
  m_isPulling = true;
  m_began = engine::Time::Real();
  const bool isNew = type == ObtainDbDataType::NewDeviceLogin;
  if (!isNew) return Pull(type, m_run.Token()).Start();
  if (!std::exchange(m_isNewPlayerTold, true))
    analytics::Report(
        "loading_request_user_message",
        {{"result", "firstlevel"}, {"standing_time", std::to_string(int(engine::Time::Real()))}});
  DbPullData nothing{.Type = type};
  for (const auto& record : CloudRecords::All().List()) nothing.records[record->Row.DataType];
  Settle(nothing, Take::Further);
  End(Take::Further);
}

// ---------------------------------------------------------------- what the cloud has

static bool s_isLedHome = false;  // out of his level or a page, and hasn't been told why

engine::Task<> QNDataSyncManager::Pull(ObtainDbDataType type, engine::CancelToken run) {
  const auto pull = std::make_shared<DbPullData>(DbPullData{.Type = type});
  const bool isAnswered = co_await TryGetAllTargetPriorityData(pull, CsDataPriority::First, run);
  const bool canJudge = std::ranges::all_of(kProgress, [&](UserDataType type) { return pull->Has(type); });
  if (!isAnswered || !canJudge) {
    OnNoAnswer();
    co_return EndUnsettled();
  }
  // Also where this phone goes on: all that another one has written is brought up anew then, not only what it knew of.
  const auto isNew = [&](const auto& record) {
    return !IsKnown(record->Row.DataType) || IsNews(*pull, record->Row.DataType);
  };
  const int there = ProgressOf(*pull).level, here = ProgressHere().level;
  const bool hasBegun = there > 0;
  m_isGameComing = hasBegun && (here == 1 || there > here);
  const bool mayBeChosen = hasBegun && type == ObtainDbDataType::Reinstall;
  // His account was made by a first sign-in whose answer was lost.
  if (!hasBegun && User::Instance().Tag == int(player::UserTag::reinstallUser))
    account::QNLoginManager::UpdateUserTag(player::UserTag::newUser);
  if (DoesServerWin(*pull) || std::ranges::any_of(CloudRecords::All().List(), isNew)) {
    bool isWhole = true;
    for (const CsDataPriority priority : {CsDataPriority::Second, CsDataPriority::Third}) {
      if (!co_await TryGetAllTargetPriorityData(pull, priority, run)) isWhole = false;
    }
    // Coins without the marks of what they were paid for would be paid once more. Where this phone's game goes on, the
    // cloud would keep a record of the other one among its own. But one that never comes doesn't keep the others from him.
    const bool hasNews = IsNews(*pull, UserDataType::level_config);
    if (!isWhole && (mayBeChosen || hasNews || DoesServerWin(*pull)) && ++m_halves < kUntilHalfAGame) {
      m_untilNextTry = m_pause = kShortestPause;
      co_return EndUnsettled();
    }
    co_await WaitForHome(pull, run);
  }
  if (mayBeChosen) {
    const RestoreDecision decision = UserProgressRestoreManager::Instance().EvaluateRestoreDecision(*pull);
    if (decision == RestoreDecision::WaitForUserConfirm) {
      m_pending = pull;
      m_isPulling = false;
      UserProgressRestoreManager::Instance().TryShowRestorePopupIfNeeded();
      co_return;
    }
    if (decision == RestoreDecision::DiscardServerData) co_return SettleAndEnd(*pull, Take::Nothing);
  }
  if (DoesServerWin(*pull)) {
    s_isLedHome |= AppStateManager::Instance().IsMainState() && ui::GUIManager::Instance().IsWindowOpen();
    if (ProgressOf(*pull) != ProgressHere()) co_await SayWhyHomeChanges();
  }
  SettleAndEnd(*pull, DoesServerWin(*pull) ? Take::All : Take::Further);  // the player may have gone on
}

// He may stand in a level that he has won on the other phone since. It is behind him then, unless he has gone on with it
// or it is over: then its last pages lead home.
engine::Task<> QNDataSyncManager::WaitForHome(std::shared_ptr<DbPullData> pull, engine::CancelToken) {
  const core::While isWaiting(m_isWaitingForHome);
  const bool isTurnedDown = pull->Type == ObtainDbDataType::Reinstall &&
                            UserProgressRestoreManager::Instance().IsOldGameTurnedDown();
  const bool isBehind =
      !isTurnedDown && DoesServerWin(*pull) && ProgressOf(*pull).level > ProgressHere().level;
  const auto mayLeave = [this, isBehind] {
    return isBehind && !m_hasMoved && !User::Instance().LastLevelIsFinish &&
           AppStateManager::Instance().IsGamePlayState() && !app::LoadingManager::Instance().IsInterluding();
  };
  const auto isReady = [mayLeave] { return MayApply() || mayLeave(); };
  co_await engine::Until(isReady);
  if (MayApply()) co_return;
  s_isLedHome = true;
  level::SettleVoidLevel();
  app::LeaveToHome();
  co_await engine::Until(&MayApply);
}

// False when the server hasn't answered for some of them. What can't be read, twice, is left out.
engine::Task<bool> QNDataSyncManager::TryGetAllTargetPriorityData(std::shared_ptr<DbPullData> pull,
                                                                  CsDataPriority priority,
                                                                  engine::CancelToken run) {
  for (const bool isLastTry : {false, true}) {
    std::vector<engine::Task<Arrival>> asked;
    for (const auto& record : CloudRecords::All().List()) {
      const bool isMissing = !pull->records.contains(record->Row.DataType);
      if (record->Row.DownloadPriority == priority && isMissing) {
        asked.push_back(GetUserDataByKey(record.get(), pull, run));
      }
    }
    bool isWhole = true, isAnswered = true;
    for (engine::Task<Arrival>& each : asked) {
      const Arrival arrival = co_await each;
      isWhole &= arrival == Arrival::Here;
      isAnswered &= arrival != Arrival::NoAnswer;
    }
    if (isWhole || isLastTry) co_return isAnswered;
    co_await engine::RealSeconds(0.5f);
  }
  co_return false;
}

engine::Task<QNDataSyncManager::Arrival> QNDataSyncManager::GetUserDataByKey(const CsDataBase* record,
                                                                             std::shared_ptr<DbPullData> pull,
                                                                             engine::CancelToken run) {
  const UserDataType type = record->Row.DataType;
  const ServerAnswer answer = co_await QNRequestHelper::Instance().DoRequestDataToServer(
      RequestDbMethod::GetStorage, {}, record->Server_Key(), run);
  if (answer.Says("item_not_found")) {
    pull->records[type];
    co_return Arrival::Here;
  }
  if (!answer.IsDone()) co_return Arrival::NoAnswer;
  const bool isRead = engine::Guarded("what the cloud has of " + record->Server_Key(), [&] {
    const engine::Json json = engine::Json::Parse(answer.text, record->Server_Key());
    const engine::Json& item = json["storage"];
    const std::string& text = item["content_value"].AsString();
    if (text.empty()) throw std::runtime_error("it is empty");
    std::string bytes = record->ReadServerData(text);
    if (type == UserDataType::level_config) {
      core::DateTime::TryParse(item["created_time"].AsString(), pull->LevelCreatedTime);
      core::DateTime::TryParse(item["updated_time"].AsString(), pull->LevelUpdatedTime);
    }
    pull->records[type] = std::move(bytes);
  });
  co_return isRead ? Arrival::Here : Arrival::Unreadable;
}

// ---------------------------------------------------------------- what becomes of it

void QNDataSyncManager::Settle(const DbPullData& pull, Take take) {
  if (take == Take::All) CloudSyncData::Instance().copyOf = "";  // another game has taken its place
  const bool isFirstTime = !IsKnown(kProgress[0]);
  const std::vector<std::string> lessons = KnownLessons();
  for (CsDataPriority priority : {CsDataPriority::First, CsDataPriority::Second, CsDataPriority::Third}) {
    for (const auto& record : CloudRecords::All().List()) {
      if (record->Row.DownloadPriority == priority) SettleRecord(*record, pull, take, isFirstTime);
    }
  }
  for (const std::string& lesson : lessons) Learn(lesson);
  CloudSyncData::Instance().isCopy = false;
  storage::StorageManager::Instance().FlushPendingSqliteWrites();
}

void QNDataSyncManager::SettleRecord(const CsDataBase& record, const DbPullData& pull, Take take,
                                     bool isFirstTime) {
  const UserDataType type = record.Row.DataType;
  CloudSyncData& data = CloudSyncData::Instance();
  const auto at = pull.records.find(type);
  if (at == pull.records.end()) {
    if (take == Take::All)
      data.records.Remove(int(type));  // it comes later, and nothing goes over it until then
    if (take == Take::Nothing) data.Edit(type).content = 0;  // it needn't come
    return;
  }
  const std::string& bytes = at->second;
  // One that didn't come down with the others belongs to them all the same. What has been seen was decided on.
  const bool isMissing = !isFirstTime && !IsKnown(type);
  const bool mayBeFurther = isMissing || (KeepsTheFurther(type) && IsNews(pull, type));
  const bool isTaken = take == Take::All || (take == Take::Further && mayBeFurther);
  if (!bytes.empty() && isTaken) {
    if (!engine::Guarded("taking " + record.Server_Key(), [&] { record.ApplyData(bytes); })) return;
  }
  CloudRecordState& state = data.Edit(type);
  const CloudVersion version = CloudVersion::Of(bytes);
  state.version = std::max(state.version.Get(), version.number);
  state.seen = version.number, state.phone = version.phone;
  if (version.phone != CloudVersion::ThisPhone())
    state.otherPhone = version.phone, state.otherVersion = version.number;
  state.content = bytes.empty() ? 0 : ContentOf(bytes);
}

static void BringWhatWasBoughtBefore() {
  CloudSyncData& data = CloudSyncData::Instance();
  const std::string record = data.boughtBefore;
  data.boughtBefore = "";
  engine::Guarded("what was bought in a new game",
                  [&] { shop::PaidGoods::Instance().GiveWhatIsOnlyIn(record); });
}

// What he did here meanwhile is undone, or he was led out of his level. He has to know why.
static void TellThatOtherGameGoesOn() {
  constexpr int kTitle = 911230, kText = 911242, kOk = 10065;
  ui::AutoPopConfig tip;
  tip.MayWait = false;
  tip.Group = tip.GroupOrder = 0;  // before all that home has to say
  tip.CreateUI = [] {
    return ui::UICtrlCommonConfirmTip::OpenUI(
        {.Title = kTitle, .Content = kText, .YesStrId = kOk, .IsHideNoBtn = true});
  };
  ui::AutoPopUIManager::Instance().OpenUI(std::move(tip));
}

void QNDataSyncManager::KeepHistoryOf(const DbPullData& turnedDown) {
  const auto at = turnedDown.records.find(UserDataType::goodspurchaseinfo);
  if (at == turnedDown.records.end()) return;
  engine::Guarded("what was bought in a game that was turned down",
                  [&] { OtherGame::KeepHistory(at->second); });
}

void QNDataSyncManager::SettleAndEnd(const DbPullData& pull, Take take) {
  // It is the same player's, unless he has changed to somebody else, or turned it down.
  const bool isHis = take != Take::Nothing && !User::Instance().NeedsAccountSwitchSync &&
                     pull.Type != ObtainDbDataType::SwitchToDeviceAccount;
  const OtherGame other([&](UserDataType type) {
    const auto at = pull.records.find(type);
    if (!isHis) return std::string();
    if (take == Take::All) return CloudRecords::All().Find(type)->GetUploadData();
    return at == pull.records.end() ? std::string() : at->second;
  });
  const bool isUndone = take == Take::All && isHis && pull.Type == ObtainDbDataType::RestartApp &&
                        IsKnown(kProgress[0]) && HasGoneOn(pull);
  if (take == Take::Nothing) KeepHistoryOf(pull);
  Settle(pull, take);
  if (take == Take::All && pull.Type == ObtainDbDataType::Reinstall)
    UserProgressRestoreManager::Instance().OnRestored(pull);
  End(take);
  other.BringAlong();
  BringWhatWasBoughtBefore();
  const bool isLedHome = std::exchange(s_isLedHome, false);
  if (take == Take::All && (isLedHome || isUndone)) TellThatOtherGameGoesOn();
}

// It lacks most of his game, and is older than what was played since elsewhere. So once the cloud is there again, all that
// it has takes the copy's place; the level stays, and what was won here meanwhile comes along.
bool QNDataSyncManager::ApplySavedGame(const std::map<std::string, std::string>& texts,
                                       const std::string& whose) {
  // He is asked which game he wants; or was, when the game ended.
  if (m_pending || UserProgressRestoreManager::Instance().HasPendingRestore()) return false;
  DbPullData copy;
  for (const auto& record : CloudRecords::All().List()) {
    const auto at = texts.find(record->Server_Key());
    if (at == texts.end() || record->Row.DownloadPriority != CsDataPriority::First) continue;
    engine::Guarded("a saved game's " + at->first,
                    [&] { copy.records[record->Row.DataType] = record->ReadServerData(at->second); });
  }
  if (IsKnown(UserDataType::level_config) || ProgressOf(copy).level <= ProgressHere().level) return false;
  for (const auto& [type, bytes] : copy.records) {
    engine::Guarded("taking a saved game", [&] { CloudRecords::All().Find(type)->ApplyData(bytes); });
  }
  User::Instance().NeedsAccountSwitchSync = false;
  CloudSyncData& data = CloudSyncData::Instance();
  data.isCopy = true;
  data.copyOf = whose;
  data.copyBeganWith.Clear();
  for (const auto& [id, count] : HeldHere()) data.copyBeganWith.Set(id, count);
  TellThatDataChanged();
  return true;
}

void QNDataSyncManager::GoOnAs(const account::LoginResponseUserData& owner) {
  User::Instance().IsReloadUser = false;
  CloudSyncData::Instance().isCopy = true;
  account::QNLoginManager::Instance().SetUserInfo(owner);
  OnStartSyncData(ObtainDbDataType::RestartApp);
}

void QNDataSyncManager::ApplyPendingReinstallData() {
  if (const auto pull = std::exchange(m_pending, {})) SettleAndEnd(*pull, Take::All);
}
void QNDataSyncManager::DiscardPendingReinstallData() {
  if (const auto pull = std::exchange(m_pending, {})) SettleAndEnd(*pull, Take::Nothing);
}

// Somebody else plays here since the restart.
void QNDataSyncManager::ReportFetched(bool ok) const {
  const std::string from = User::Instance().AccountSwitchDataFrom;
  const int64_t milliseconds = int64_t((engine::Time::Real() - m_began) * 1000);
  analytics::Parameters parameters = {{"data_from", from.empty() ? "switch" : from},
                                      {"fetch_result", ok ? "success" : "fail"},
                                      {"loading_time", std::to_string(milliseconds) + "ms"}};
  if (!ok) parameters.emplace_back("error_reason", "no answer");
  analytics::Report("Data_Fetch", parameters);
}

void QNDataSyncManager::EndUnsettled() {
  if (User::Instance().NeedsAccountSwitchSync) ReportFetched(false);
  m_isPulling = m_isInStep = false;
}

void QNDataSyncManager::End(Take taken) {
  if (User::Instance().NeedsAccountSwitchSync) ReportFetched(true);
  m_isPulling = false;
  m_isInStep = true;
  m_isGameComing = false;
  m_untilNextTry = m_pause = kFirstPause;
  m_failures = m_halves = 0;
  User& user = User::Instance();
  user.IsReloadUser = false;
  user.NeedsAccountSwitchSync = false;
  if (taken == Take::All) TellThatDataChanged();
  UserProgressRestoreManager::Instance().OnPullDataEnded();
}

void QNDataSyncManager::TellThatDataChanged() {
  User::Instance().OnUpdateUserPurchaseType();
  core::EventDispatcher::Notify(level::event::OnApplyDataEnd);
}

}  // namespace net
