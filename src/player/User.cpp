/*
 * Loads the player's rows, sets up a new player, counts days and logins, and writes the state at
 * intervals and on leaving. Init comes first, since the rest works on the loaded rows. A new day
 * found at the start is only marked, and CheckNewDayMainState carries it out later; one that
 * begins during play is found by the timer in OnFixedUpdate. Both ways end in OnNewDay. The same
 * timer step drives database checkpoints and the delayed deletion of an account, while StoreAll
 * notes the time of leaving and commits.
 */
#include "player/User.h"

#include "activities/missions/MissionType.h"
#include "adverts/PurchaseTestManager.h"
#include "analytics/play/UserTimeManager.h"
#include "analytics/Report.h"
#include "app/device/SdkManager.h"
#include "areas/MiniBuildManager.h"
#include "config/RemoteConfig.h"
#include "config/tables/LevelTables.h"
#include "core/names/CommonSourceAlias.h"
#include "core/time/TimeUtils.h"
#include "core/utils/Screen.h"
#include "db/Database.h"
#include "db/DBManager.h"
#include "engine/base/Guard.h"
#include "engine/files/Preferences.h"
#include "level/infinite/InfiniteLevelsManager.h"
#include "player/LocalClock.h"
#include "records/RemoteConfig.pb.h"
#include "rewards/lives/LifeManager.h"
#include "storage/StorageManager.h"

namespace player {
namespace {
// Seconds.
constexpr float kWriteInterval = 60, kNewDayCheckInterval = 60, kDeleteDelay = 3, kSdkReportDelay = 120;
// The slots run from 0, today, to 9.
constexpr int kDaysOfLevelsPassed = 10;  // today is one of them
}  // namespace

using core::DateTime;
using core::EventDispatcher;
namespace TimeUtils = core::TimeUtils;

User::User() = default;
User::~User() = default;

namespace {
User* s_one = nullptr;  // never destroyed: others may read it while the process ends
}

User& User::Instance() {
  if (!s_one) s_one = new User;
  return *s_one;
}

// The pointer is cleared before the object is destroyed, and the next Instance() makes a new one.
// References taken earlier are dead after this.
void User::Reset() { delete std::exchange(s_one, nullptr); }

// Tables are read on the pool, but each read only returns a function that puts its rows in place.
// These run after the wait, followed by the stores' own start and then by InitUserData, which
// needs the rows to tell a new player from a known one.
engine::Task<> User::Init() {
  // One trip to the pool for all rows: each further one would cost a frame.
  struct Loaded {
    bool isWhole = false;
    std::vector<std::function<void()>> rows;
  };
  auto load = [stores = db::PrefsDB::All()] {
    return db::DBManager::Instance().Run([&](db::SqliteConnection& connection) {
      Loaded loaded{.isWhole = true};
      for (db::PrefsDB* store : stores) {
        for (db::RowsBase* table : store->Tables()) {
          // One table that fails makes the whole false, yet the others are still read: &= doesn't
          // stop early.
          loaded.isWhole &= engine::Guarded("reading the player's rows",
                                            [&] { loaded.rows.push_back(table->Load(connection)); });
        }
      }
      return loaded;
    });
  };
  const Loaded loaded = co_await engine::OnPool(load);
  for (const auto& putInPlace : loaded.rows) putInPlace();
  m_areRowsLoaded = loaded.isWhole;
  for (db::PrefsDB* store : db::PrefsDB::All()) {
    engine::Guarded("a store's start", [&] { store->OnLoaded(); });
    // Moves are confirmed only when all tables were read, for a failed one may lack what was to be
    // moved.
    if (m_areRowsLoaded) store->ConfirmMoves();
  }
  InitUserData();
  UpdateAppTime();
  // Nobody is new twice, nor ever without the first coins. All other starts leave the disk alone.
  if (IsFirstLogin) storage::StorageManager::Instance().Commit();
  IsInit = true;
}

void User::InitUserData() {
  GenerateCustomerUserId();
  // A game that can't read what it knows of the player has no new one before it.
  if (!RegisterTime.IsSet() && m_areRowsLoaded) {
    RegisterTime = DateTime::Now();
    LastFivePassTime = DateTime::Now();
    IsFirstLogin = true;
    NewPlayerAdd5Signal = 1;
    IsForecastUser = true;
    IsProfitAccumulateUser = true;
    constexpr int kFirstCoins = 2000;
    // Coins that are already there stay as they are and nothing is added to them.
    if (Gems == 0) AddGems(kFirstCoins, core::CommonSourceAlias::BasicCoin, GainFrom::Reward);
    UserUpdateRewardCode = 1;
    AppUpgradeToGroupStrategyVersion = 4;
  }
  CheckAdPurchaseOpenDay(IsPurchaseGood, Day_n);
  UpdateDay();
  // Asked once and remembered, because OnNewDay waits for CheckNewDayMainState. Only the counters
  // that the start itself needs fresh are cleared now.
  IsOnNewDayGameStart = IsOnNewDay();
  if (IsOnNewDayGameStart) OnNewDayGameStartReset();
  // Fills in a missing time when the level is a multiple of five, 0 included.
  if (!LastFivePassTime.IsSet() && MaxLevel % 5 == 0) LastFivePassTime = DateTime::Now();
  InitSessionPassLevelTimes();
}

void User::OnRemoteConfigFileLoaded() {
  if (const auto* remote = config::RemoteConfig::Instance().Data()) {
    for (const auto& segment : remote->segmentconfigdatalist()) {
      // Both bounds belong to the segment, and the first that fits wins. When none fits, the name
      // stays as it was.
      if (UserSegment < segment.minvalue() || UserSegment > segment.maxvalue()) continue;
      SegmentName = segment.segmentname();
      break;
    }
  }
  // Levels that came with an update are open at once, unless they are held back.
  const int packed = config::GameTable::LevelConfigTableAsset.Lookup().MaxOpenLevel;
  // The number of open levels only grows here; a smaller one from the table changes nothing.
  if (const int open = level::InfiniteLevelsManager::OpenLevelCount(packed); OpenMaxLevel < open) {
    OpenMaxLevel = open;
    areas::MiniBuildManager::Instance().OnUpdateMaxOpenLevel();
  }
  m_isInitTable = true;
}

void User::UserLoginInit() {
  OnRemoteConfigFileLoaded();
  ++DailyLoginTimes;
  LoginNumberAdd();
  LoginTime = DateTime::Now();
  if (!DailyFirstLaunchTime.IsSet()) DailyFirstLaunchTime = DateTime::Now();
  ResetPraiseUIDate();
  UpdateDay();
}

// Counts logins within a day of the player's clock. On another day the count begins again at 1,
// and the days since the last login are passed on, or -1 when no last time can be read.
void User::LoginNumberAdd() {
  DateTime last;
  bool isKnown = DateTime::TryParse(LastReportLoginTimeStr.Get(), last);
  if (isKnown && last.IsSameDay(AppTime)) {
    ++EveryDayLoginNumber;
  } else {
    EveryDayLoginNumber = 1;
    if (isKnown) IsReportActiveData = false;
    adverts::PurchaseTestManager::Instance().OnLoginOnAnotherDay(
        isKnown ? TimeUtils::GetDiffTotalDays(AppTime, last) : -1);
  }
  LastReportLoginTimeStr = AppTime.Get().ToString();
}

// --- new days ---

bool User::IsOnNewDay() {
  DateTime now = DateTime::Now();
  if (now < LoginDateTime.Get()) {  // the device's clock was ahead; days must not wait until it is again
    LoginDateTime = now.Date();
    return false;
  }
  // OnNewDay stores midnight, so 24 hours later is the next midnight: with the 3rd at 0:00 stored,
  // the 3rd at 23:59 is no new day and the 4th at 0:00 is.
  return (now - LoginDateTime.Get()).TotalHours() >= 24;
}

void User::OnNewDayGameStartReset() {
  FreeGoodsCollectionAll = 0;
  InterstitialShowTimesPerDay = 0;
  InterstitialSkipTimesPerDay = 0;
}

void User::CheckNewDayMainState() {
  if (IsOnNewDayGameStart) OnNewDay();
}

// For a day that begins during play. The login is counted here because UserLoginInit, which does
// it at a start, won't run again for this day.
void User::CheckNewDay() {
  if (!IsOnNewDay()) return;
  LoginNumberAdd();
  OnNewDayGameStartReset();
  OnNewDay();
  EventDispatcher::Notify(event::OnNewDayIngame);
}

void User::OnNewDay() {
  LoginDateTime = DateTime::Now().Date();  // with all that follows, or a kill would lose the day
  // With the date above, this keeps a day from being counted twice: whichever of CheckNewDay and
  // CheckNewDayMainState comes first, the other then finds nothing to do.
  IsOnNewDayGameStart = false;
  ++ActiveDay;
  ActiveDayOfYear = DateTime::Now().DayOfYear();
  UpdateDay();
  UpdateDayAgoPassLevel();
  DailySuccessTimes = 0;
  DailyFailedTimes = 0;
  DailyLoginTimes = 0;
  AddFiveGiftBagEveryDayShowTimes = 0;
  SameLevelFailTimes = 0;
  CurDayFailTimes = 0;
  DailySessionIndex = 0;
  DailySessionStepIndex = 0;
  UserBaseDB::OnNewDayResetData();
  PurchasePopDB::OnNewDayResetData();
  DailyFirstLaunchTime = DateTime::Now();
  CommonBitSwitch.Set(false, ESLevelLoadingOutSwitch);
  CommonBitSwitch.Set(false, ESGameEndFPSInfoSwitch);
  // Sent after the counters are cleared, so that listeners see those of the new day.
  EventDispatcher::Notify(event::OnNewDay);
  for (int event = currentDay_45_complete; event < all; ++event)
    HighQualityUserEventSwitchs.Set(false, event);
  HighQualityUserEventSwitchs.Set(true, firstDay_60min_complete);  // its day is over
  IsReportTodayDeviceInfo = false;
}

// Days are counted from 1: a difference of 0 days to the registration gives day 1, and the next
// day gives 2. Purchase and reinstall days stay untouched until their dates are set.
void User::UpdateDay() {
  Day_n = TimeUtils::GetDiffTotalDaysToNow(RegisterTime) + 1;
  if (FirstPurchaseTime.IsSet())
    User_Purchase_Day_N = TimeUtils::GetDiffTotalDaysToNow(FirstPurchaseTime) + 1;
  if (ReinstallTime.IsSet()) ReinstallDayn = TimeUtils::GetDiffTotalDaysToNow(ReinstallTime) + 1;
}

void User::UpdateDayAgoPassLevel() {
  if (TimeUtils::GetDiffTotalDaysToNow(RegisterTime) < 1) return;
  int away = TimeUtils::GetDiffTotalDaysToNow(DateOfExitTime);
  // Goes from the oldest slot down, so that each is read before it is overwritten. With one day
  // away, slot 9 takes slot 8, and so on until slot 1 takes slot 0. After ten days or more all
  // become 0.
  for (int day = kDaysOfLevelsPassed - 1; day >= 1; --day) {
    SetDayPassLevel(day, day == away                                ? GetDayPassLevel(0)
                         : day > away && away < kDaysOfLevelsPassed ? GetDayPassLevel(day - 1)
                                                                    : 0);
  }
  SetDayPassLevel(0, 0);
}

// --- steps and writing ---

void User::OnFixedUpdate() {
  float seconds = core::Utils::GetFixedUnscaledDeltaTime();
  // Once reported, the first condition fails and the seconds are no longer added up.
  if (!SdkInitStateReported && (m_sinceStart += seconds) >= kSdkReportDelay) {
    analytics::Report("Sdk_Init", {{"sdk_init_state", app::SdkManager::Instance().GetAllSdkStates()}});
    SdkInitStateReported = true;
  }
  m_sinceNewDayCheck += seconds;
  if (m_sinceNewDayCheck >= kNewDayCheckInterval) {
    m_sinceNewDayCheck = 0;
    CheckNewDay();
  }
  m_untilWrite -= seconds;
  if (m_untilWrite < 0) {
    m_untilWrite = kWriteInterval;
    WriteDataBase();
  }
  if (!IsDeleteAccount) return;
  // Starts counting when the deletion is asked for. The timer goes back to 0 when it fires, so a
  // flag that stays set would bring another call after the same delay.
  m_deleteDelayTimer += seconds;
  if (m_deleteDelayTimer > kDeleteDelay) {
    m_deleteDelayTimer = 0;
    DeleteAccount(true);
  }
}

void User::WriteDataBase() {
  if (IsClearingUserData) return;
  // The job takes its values by capture and doesn't touch this object, which Reset may delete
  // meanwhile. isFirst is fixed before m_hasCopy changes below.
  engine::RunOnPool([connection = db::DBManager::Instance().Connection(), isFirst = !m_hasCopy] {
    if (!connection) return;
    db::Checkpoint(*connection);
    if (isFirst) db::KeepCopy(*connection);  // the start was good, and so was a minute of play
  });
  m_hasCopy = true;
}

void User::StoreAll() {
  if (!IsOnEnterGame || IsClearingUserData) return;
  // The exit time and its zone belong together and must be set before the commit below, or the
  // time away would be reckoned from an older exit.
  DateOfExitTime = DateTime::Now();
  if (AppTimeIsValid) NoteClock(DateTime::UtcNow());
  ClockOfExit.SetHere();
  rewards::LifeManager::Instance().OnLeave();
  analytics::UserTimeManager::Instance().SetLocalizationTime();
  // A file that is ahead of the database would pay twice: see PrefsDataBase::SaveWhenDue.
  if (storage::StorageManager::Instance().Commit() || !db::DBManager::Instance().IsOpen()) {
    engine::Preferences::Save();
  }
}

void User::SetDeviceInfoAdWay(DeviceInfoAdWay way) {
  // NoAd is final: once it is set, later values are ignored.
  if (m_deviceInfoAdWay != DeviceInfoAdWay::NoAd) m_deviceInfoAdWay = way;
}

void User::SetMiniBuildFinishBuild(int build, bool flag) {
  MiniBuildFinishBuild.Set(flag, build);
  activities::MissionType::AddValue(activities::MissionType::FinishBuildArea, 1);
}

void User::SetLevelDifficultyAdjustFlags(int flags, bool value) {
  // Several flags can be changed at once: setting 6 on 1 gives 7, and clearing 2 from 7 gives 5.
  LevelDifficultyAdjustFlags =
      value ? LevelDifficultyAdjustFlags | flags : LevelDifficultyAdjustFlags & ~flags;
}

}  // namespace player
