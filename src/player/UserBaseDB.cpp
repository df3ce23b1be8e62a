/*
 * Prepares the player's base store after loading, clears parts of it for a new day or a new
 * beginning, and hands out the device's ids and the pop-up counts. OnLoaded first brings in what
 * earlier versions kept as texts, each group behind a flag of its own, and then gives starting
 * times to whoever still has none. OnNewDayResetData touches just the daily columns, while
 * ResetData empties the preferences and values but carries a fixed list across. The pop-up
 * counters share one table, whose rows are found by a converted id.
 */
#include "player/UserBaseDB.h"

#include <charconv>
#include <map>

#include "core/DebugView.h"
#include "core/utils/Random.h"
#include "core/utils/UniqueId.h"
#include "db/OldTexts.h"
#include "engine/files/Preferences.h"
#include "ui/popups/AutoPopConditions.h"

namespace player {

using core::DateTime;
using engine::Preferences;

// Defaulted here and not in the headers, so the code that builds and destroys these long lists of
// members is generated in this one file.
UserBaseKeys::UserBaseKeys() = default;
UserBaseKeys::~UserBaseKeys() = default;
UserFeatureKeys::UserFeatureKeys() = default;
UserFeatureKeys::~UserFeatureKeys() = default;

UserBaseDB::~UserBaseDB() = default;
// The segment's starting value is a random draw, so it is set here and not beside the declaration.
// ResetData keeps it: a player who begins anew stays in the same segment.
UserBaseDB::UserBaseDB() : UserSegment(this, "UserSegment", core::Utils::RandomRange(0, 10000)) {}

// The old dates must be moved before the checks below. Otherwise AppTime and LoginDateTime would
// still be unset for a player of an earlier version, who would then get the starting times of a
// new one.
void UserBaseDB::OnLoaded() {
  MoveOldDates();
  // One reading of the clock serves all three, so the time since the last update or request starts
  // at exactly zero.
  if (!AppTime.IsSet()) {
    DateTime now = DateTime::UtcNow();
    AppTime = now;
    LastUpdateAppTimeDate = now;
    LastRequestUserPurchaseTypeDate = now;
  }
  // Local time here, unlike the UTC times above. At 15:30 LoginDateTime becomes 00:00 of that day,
  // while DateOfExitTime keeps 15:30.
  if (!LoginDateTime.IsSet()) {  // the first day: the next one is a new day
    LoginDateTime = DateTime::Now().Date();
    DateOfExitTime = DateTime::Now();
    ActiveDayOfYear = DateTime::Now().DayOfYear();
  }
  // Three old texts become three columns of the same rows, one row for each pop-up; the member
  // pointer names the column to fill. One flag covers them, so they move together.
  if (m_arePopsMoved == 0) {
    using Row = db::SqlWindowPopTableData;
    db::MovePairs("DailyWindowPopTimes", m_windowPops, &Row::DailyTimes);
    db::MovePairs("LifeTimeWindowPopTimes", m_windowPops, &Row::LifeTimeWindowPopTimes);
    db::MovePairs("SuccessTimesWhenWindowPoped", m_windowPops, &Row::SuccessTimesWhenWindowPoped);
    Moved(m_arePopsMoved);
  }
  if (m_areAdTimesMoved == 0) {
    db::MovePairs("PurchaseRewardDailyTimes", m_purchaseAdTimes,
                  &db::SqlPurchaseAdTimesTableData::DailyTimes);
    Moved(m_areAdTimesMoved);
  }
  if (m_arePriceTestsMoved == 0) {
    db::MovePairs("GoodsIsOpenPurchasePriceTest", m_priceTests,
                  &db::SqlPurchasePriceTestTableData::PriceTestState);
    Moved(m_arePriceTestsMoved);
  }
}

// Earlier versions kept each moment as a text of its own.
void UserBaseDB::MoveOldDates() {
  // Without a text the moment stays as it is, so a missing preference can't wipe a value that is
  // already in the row.
  auto move = [](const char* preference, auto& moment, const DateTime& fallback = {}) {
    std::string text = Preferences::GetString(preference);
    if (text.empty()) return;
    DateTime time = fallback;
    if (!DateTime::TryParse(text, time)) {
      core::DebugView::Assert(std::string("no date under ") + preference + ": " + text);
    }
    moment = time;
  };
  // The texts aren't removed after the move. Without the flag a later start would put these old
  // moments over newer ones.
  if (m_isUserRowMoved == 0) {
    move("s_AppTime", AppTime);
    move("s_LastUpdateAppTimeDate", LastUpdateAppTimeDate);
    move("s_LastRequestUserPurchaseTypeDate", LastRequestUserPurchaseTypeDate);
    move("RegisterTime", RegisterTime, DateTime::Now());  // whoever has such a text is no new player
    move("LogoutTime", DateOfExitTime);
    move("LoginDate", LoginDateTime);
    move("LoginTime", LoginTime);
    move("DailyFirstLaunchTime", DailyFirstLaunchTime);
    Moved(m_isUserRowMoved);
  }
  // The second row of times has its own flag, so whether it was moved doesn't depend on the first.
  if (m_isTimeRowMoved == 0) {
    move("ClaimFreeLiveTime", ClaimFreeLiveTime);
    move("IvtForbidEndTimeOfMalice", IvtForbidEndTimeOfMalice);
    move("WaterRaceCurRoundBeginTime", WaterRaceCurRoundBeginTime);
    move("LastFivePassTime", LastFivePassTime);
    move("FirstPurchaseTime", FirstPurchaseTime);
    move("s_FreeGoodsClaimTime", FreeGoodsClaimTime);
    move("InfiniteLevelEndTime", InfiniteLevelEndTime);
    move("PraisePopWinningStreakTime", PraisePopWinningStreakTime);
    move("PraisePopAppearIntervalTime", PraisePopAppearIntervalTime);
    move("LoginGuideUILastOpenDate", LoginGuideUILastOpenDate);
    move("LastRefreshTime", DailyRewardLastRefreshTime);
    // This one was kept as a plain number of ticks, not as a date. Empty text, text that doesn't
    // begin with a number, and a number too large for 64 bits all give an error, and the moment is
    // left alone.
    int64_t ticks = 0;
    std::string text = Preferences::GetString("LastUpdateMaxDesignLevelTime");
    if (std::from_chars(text.data(), text.data() + text.size(), ticks).ec == std::errc()) {
      LastUpdateMaxDesignLevelTime = db::DateOf(ticks);
    }
    Moved(m_isTimeRowMoved);
  }
}

// Lifetime counts and wins since the last showing stay: a pop-up with 3 today and 10 in all has 0
// and 10 afterwards.
void UserBaseDB::OnNewDayResetData() {
  for (auto& pop : m_windowPops.All()) pop.DailyTimes = 0;
  for (auto& times : m_purchaseAdTimes.All()) times.DailyTimes = 0;
  // The loops change the rows in place and not through Edit, so both tables are marked for storing
  // here.
  m_windowPops.SetNeedStoreSqlite();
  m_purchaseAdTimes.SetNeedStoreSqlite();
}

// VibrateFlags is listed as the whole number, which carries all its bits across. A new value that
// has to outlive the player's data must be added to this list.
void UserBaseDB::ResetData() {
  // The settings, the identity of the device, and where the player came from.
  const std::vector<db::PrefsDataBase*> kept = {&VibrateFlags,
                                                &Music,
                                                &Sound,
                                                &PushSystemSwitch,
                                                &LocalPushNotificationState,
                                                &GameTimeScaleLevel,
                                                &GameTimeScaleRemoteEffective,
                                                &ChangeFacebookIOSAppIDState,
                                                &NeedsAccountSwitchSync,
                                                &UpdateDeviceToServerVersion,
                                                &ATTHasShown,
                                                &ATTShouldShow,
                                                &InstallUser,
                                                &Tag,
                                                &UserSegment,
                                                &RewardVideoFirstCPM,
                                                &GpgBindingDismissedUid,
                                                &AccountSwitchDataFrom,
                                                &AccountSwitchLogType,
                                                &m_pseudoID,
                                                &m_userUUID,
                                                &CUID,
                                                &CUIDType,
                                                &UserUpdateUUIDTypeCode,
                                                &VX_Device_ID,
                                                &AppInstanceId,
                                                &AppsflyerId,
                                                &UserFirstLaunchTime,
                                                &FirstCpm};
  // Preferences without a member in the list above are copied aside by key. An empty text counts
  // as absent and isn't written back.
  std::map<std::string, std::string> keptTexts;
  for (const char* key :
       {"first_touch_timestamp", "app_info_first_launch_version_name", "app_info_first_launch_version_code",
        "AppPreviousVersion", "PreviousAppVersionCode", "OSPreviousVersion", "user_property_af_media_source",
        "user_property_af_campaign_id", "user_property_af_campaign", "user_property_af_site_id",
        "user_property_af_ad", "user_property_af_gaid", "user_property_af_adgroup_id",
        "user_property_af_channel", "user_property_af_status", "user_property_af_agency"}) {
    if (std::string text = Preferences::GetString(key); !text.empty()) keptTexts.emplace(key, text);
  }
  // Numbers are tested with HasKey because 0 may be a stored value: a key that holds 0 comes back
  // as 0, and one that was absent stays absent.
  std::map<std::string, int> keptNumbers;
  for (const char* key : {"AppsFlyer_Result_Reported", "GDPR_FLAG_CONFIRMED", "IS_REPORT_CMP_PURPOSE",
                          "IS_CMP_RESHOW", "IS_CMP_INVALID", "DebugView_AssertSample"}) {
    if (Preferences::HasKey(key)) keptNumbers.emplace(key, Preferences::GetInt(key));
  }

  // Everything to be kept must have been read before this line. The old date texts go as well, so
  // MoveOldDates would find nothing to bring back, even with its flags at 0 again.
  Preferences::DeleteAll();
  for (const auto& [key, text] : keptTexts) Preferences::SetString(key, text);
  for (const auto& [key, number] : keptNumbers) Preferences::SetInt(key, number);
  ResetAllBut(kept);
}

// Made on the first call and stored; ResetData keeps it, so later calls give the same id even
// after the player began anew.
const std::string& UserBaseDB::UserUUID() {
  if (m_userUUID->empty()) m_userUUID = core::NewUniqueId();
  return m_userUUID;
}

// Derived once and then stored by itself: "12ab-34cd" gives "12ab34cd". An id already stored is
// returned as it is, whatever UserUUID holds. The hyphens are taken from a copy, since UserUUID
// keeps its own.
const std::string& UserBaseDB::PseudoID() {
  if (m_pseudoID->empty()) {
    std::string text = UserUUID();
    std::erase(text, '-');
    m_pseudoID = text;
  }
  return m_pseudoID;
}

// Every reader and writer of these counts converts the id in the same way. Leaving that out in one
// of them would read one row and count in another.
int UserBaseDB::GetDailyWindowPopTimes(int PopID) const {
  return m_windowPops[ui::GetIdCheckRefactorBefore(PopID)].DailyTimes;
}
void UserBaseDB::AddDailyWindowPopTimes(int PopID) {
  ++m_windowPops.Edit(ui::GetIdCheckRefactorBefore(PopID)).DailyTimes;
}
int UserBaseDB::GetLifeTimeWindowPopTimes(int PopID) const {
  return m_windowPops[ui::GetIdCheckRefactorBefore(PopID)].LifeTimeWindowPopTimes;
}
void UserBaseDB::AddLifeTimeWindowPopTimes(int PopID) {
  ++m_windowPops.Edit(ui::GetIdCheckRefactorBefore(PopID)).LifeTimeWindowPopTimes;
}
int UserBaseDB::GetSuccessTimesWhenWindowPoped(int PopID) const {
  return m_windowPops[ui::GetIdCheckRefactorBefore(PopID)].SuccessTimesWhenWindowPoped;
}
void UserBaseDB::AddSuccessTimesWhenWindowPoped(int PopID) {
  ++m_windowPops.Edit(ui::GetIdCheckRefactorBefore(PopID)).SuccessTimesWhenWindowPoped;
}
// Sets back just this column; the daily and lifetime counts in the same row go on.
void UserBaseDB::ClearSuccessTimesWhenWindowPoped(int PopID) {
  m_windowPops.Edit(ui::GetIdCheckRefactorBefore(PopID)).SuccessTimesWhenWindowPoped = 0;
}

}  // namespace player
