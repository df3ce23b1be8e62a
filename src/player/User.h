#pragma once
// The player. Everything that is kept of them is a member here: what the stores below declare reads and
// assigns like plain values, stores itself and tells whom it concerns.
//
//   User& user = User::Instance();
//   if (user.MaxLevel > 20) user.AddGems(50, core::CommonSourceAlias::LevelCoin, GainFrom::Reward);
//
// What is changed in one go, the coins of a gift and the mark that it was claimed, is kept together however
// the game ends: see storage/StorageManager.h.
//
// Look into a store's header for its members: most are in UserBaseKeys.h, those of events in
// UserFeatureKeys.h, times in UserBaseDB.h, levels in db/LevelDB.h. Main thread only.
#include <map>

#include "db/ActivityDB.h"
#include "db/AdDB.h"
#include "db/GiftBagDB.h"
#include "db/GoodsPurchaseInfoDB.h"
#include "db/InfiniteLevelsDB.h"
#include "db/ItemDB.h"
#include "db/LevelDB.h"
#include "db/PredictCapabilityDB.h"
#include "db/PurchasePopDB.h"
#include "db/SmallStores.h"
#include "engine/loop/Task.h"
#include "player/GainFrom.h"
#include "player/UserBaseDB.h"
#include "player/UserEvents.h"

namespace player {

enum class UserTag { unknownUser = -1, newUser, upgradeUser, reinstallUser, upgradeResetUser };
enum class PlayMode { Normal, Replay };
enum class DeviceInfoAdWay { NoAd, Default, NewLogic };

// Positions in CommonBitSwitch, SavingPotForcePop and SeasonRewardPop.
enum CommonBitSwitches { ESLevelLoadingOutSwitch, ESGameEndFPSInfoSwitch };
enum SavingPotForcePops { GatherMid, GatherMax, NotEnoughCoin };
enum SeasonRewardPops {
  Popup_11,
  Popup_21,
  Popup_31,
  Popup_35,
  Popup_35_After,
  Popup_BonusBankFull,
  Popup_6n4_Base
};

class User : public UserBaseDB,
             public db::LevelDB,
             public db::MissionDB,
             public db::InfiniteLevelsDB,
             public db::ActivityDB,
             public db::ItemDB,
             public db::BuffDB,
             public db::PredictCapabilityDB,
             public db::GiftBagDB,
             public db::AdDB,
             public db::PurchasePopDB,
             public db::GoodsPurchaseInfoDB,
             public db::CMSDB,
             public db::HotfixDB {
 public:
  static User& Instance();
  static void Reset();  // as a new start of the program would. For tests

  // Positions in HighQualityUserEventSwitchs: events of heavy play, reported once each. Those of a day may be
  // reported again on the next.
  enum HighQualityUserSwitchEnum {
    level_100_complete,
    login_5days,
    login_7days,
    login_10days,
    firstDay_60min_complete,
    currentDay_45_complete,
    currentDay_60_complete,
    currentDay_80_complete,
    currentDay_30_complete,
    currentDay_15_complete,
    currentDay_200_complete,
    currentDay_300_complete,
    login_15days,
    login_30days,
    level_150_complete,
    level_200_complete,
    all
  };

  // --- the run of the program; called by the application ---
  engine::Task<> Init();  // loads everything, once the game database is open
  bool IsInit = false;
  void UserLoginInit();             // once the player is signed in
  void OnRemoteConfigFileLoaded();  // what depends on the remote configuration, once more
  void CheckNewDayMainState();      // once all who count days are there
  void OnFixedUpdate();             // in every step at home, in levels and on the fog map
  void StoreAll();                  // when the game may end: everything is written before it returns
  void OnDestroy() { StoreAll(); }
  void WriteDataBase();  // brings what was committed into the database file, away from the main thread

  bool IsFirstLogin = false;         // the player began in this run
  bool IsOnEnterGame = false;        // home, or a first level, was reached: until then nothing is stored
  bool IsClearingUserData = false;   // nothing is stored meanwhile either
  bool IsOnNewDayGameStart = false;  // another day than at the last start
  bool IsNewVersion = false;         // this start follows an update of the app

  // --- the account ---
  void ResetLocalUserDatas();  // the player begins anew on this device
  // The answer to a request to delete the account. An ended session is none: the data stays.
  void DeleteAccount(bool success, std::string_view reason = {}, int code = 0);
  bool IsDeleteAccount = false;  // the server has deleted it; carried out within three seconds
  void CloseDBAndDeleteFiles();
  void SetUserInfo(const std::string& sessionToken, const std::string& userId);
  void ClearLegacyChannelData();  // the one account of earlier versions, once it has moved
  void GenerateCustomerUserId();
  bool IsPostEventToPlatform() const;
  std::string SegmentName;
  std::string GetCurrentUserTypeStr() const { return IsPurchaseGood ? "purchase" : "normal"; }
  bool IsPurchaseMode() const { return PurchaseMode == 1; }
  // Whether "_fragment_" stands in where the player came from: campaign, source or advert.
  void UpdateCampaignRelatedSystems();  // it is known, or another one
  bool CheckCampaignContainData(std::string_view fragment) const;
  bool CheckAfAdContainData(std::string_view fragment) const;

  // --- coins and other currencies: User_Coins.cpp ---
  void AddGems(int count, const std::string& coinsFrom, GainFrom from);
  bool SpendGems(int count, const std::string& coinToStr);  // false, and nothing happens, with too few
  void AddMiniBuildCurrency(int count) { MiniBuildCurrencyCount += count; }
  bool SpendMiniBuildCurrency(int count);
  void AccumulateMoney(float price);
  float CalculationCurProfit() const;
  static int CapOfLife();

  // --- the player's clock, which timed events go by: User_Clock.cpp ---
  bool AppTimeIsValid = false;                  // the server has confirmed it, or there is none
  int AppTimeDay_n = 0;                         // days since the player was asked about adverts
  void FixedUpdateAppTime();                    // in every step
  void UpdateAppTime();                         // back in the game, or connected: asks the server
  void FixAppTime(const core::DateTime& time);  // its answer
  void ClearActReportedState() { m_actReportedState.clear(); }
  int64_t LongAppTimeSeconds() const { return AppTime.Ticks() / 10'000'000; }  // since the year 1
  void SetReinstallTime(const core::DateTime& time);
  std::string UserPurchaseType = "no_return";  // how lately, often and much the player buys: "r1_f0_m1"
  void OnUpdateUserPurchaseType();

  // --- levels: User_Progress.cpp ---
  int OpenLevel() const;  // of the level in play, its number on the way; of the last one between levels
  int RealLevel() const;  // its own id
  int GuideLevel() const;
  int SeasonActivityCurTheme() const;  // of the season; 1 while there is only one
  void SetSeasonActivityCurTheme(int theme) { m_seasonTheme = theme; }
  bool IsEnterStartState() const { return IsFirstLogin && MaxLevel == 1; }
  void UpdateLevelData(int lvl);  // it was won
  void CheckLastPlayingLevel();
  void OnPassLevel() { SetDayPassLevel(0, GetDayPassLevel(0) + 1); }
  void AddLastLevelPassState(bool isSuccess);      // of first tries
  void AddRealLastLevelPassState(bool isSuccess);  // without extra moves
  void SetFirstTryStepAdjustmentFlag() { m_isUpdateFirstTryStepAdjustment = true; }
  void UpdateFirstTryStepAdjustmentLevelSuccess(bool success);
  void SendVersionUpgradeReward();
  // Of the highest level; of the infinite one while that is played.
  Pref<int>& MaxLevelFailCount();
  Pref<int>& MaxLevelAdd5stepsCoinNum();
  int GetMaxLevelFailAccCount(int key) const { return LevelDB::GetMaxLevelFailAccCount(FailKey(key)); }
  void SetMaxLevelFailAccCount(int key, int value) { LevelDB::SetMaxLevelFailAccCount(FailKey(key), value); }
  int GetMaxLevelAdd5AccCoin(int key) const { return LevelDB::GetMaxLevelAdd5AccCoin(FailKey(key)); }
  void SetMaxLevelAdd5AccCoin(int key, int value) { LevelDB::SetMaxLevelAdd5AccCoin(FailKey(key), value); }

  // --- looks and the prompt to rate the game: User_Profile.cpp ---
  static constexpr int DEFAULT_NAME_STYLE_ID = 30000;     // none
  static constexpr int SEASON_VIP_NAME_STYLE_ID = 30001;  // of the golden season pass
  static constexpr int SEASON_SVIP_NAME_STYLE_ID = 30050;
  void AddNewFrame(int frameId);
  void ClearNewFrameFlag();
  bool IsShowBadge(int badgeId) const;
  void AddNewBadge(int badgeId);
  void AddNewAndEquipBadge(int badgeId);
  void ClearNewBadgeFlag();
  int GetNameStyleId(int defaultId) const;
  void SetNameStyleId(int styleId);
  void AddNewNameStyle(int nameStyleId);
  void AddNewNameStyleAndEquip(int nameStyleId);
  void RemoveNewNameStyleFlag(int nameStyleId);
  void ClearNewNameStyleFlag();
  bool IsNeedPraise() const { return PraisePopAppearCount < 1; }
  void CheckPopPraiseWindow();
  void SetPraiseUIDate();
  void ResetPraiseUIDate();

  // --- switches packed into one number ---
  int SuperColorLevelAdjustTimes() const { return SuperColorFlags >> 10 & 0x3FFFF; }
  void SetSuperColorLevelAdjustTimes(int times) { SuperColorFlags = (SuperColorFlags & 0x3FF) | times << 10; }
  bool GetLevelDifficultyAdjustFlags(int flags) const {
    return (LevelDifficultyAdjustFlags & flags) == flags;
  }
  void SetLevelDifficultyAdjustFlags(int flags, bool value);
  void SetMiniBuildFinishBuild(int build, bool flag);

  // --- of this run; kept here for others ---
  PlayMode CurPlayMode = PlayMode::Normal;
  float LevelTimesUse = 0;                       // seconds in the level
  bool IsAddLevelTimesUse = false;               // they are being counted
  int Frame = 0;                                 // steps in the level
  int CurLevelGetExtraStepCount = 0;             // how often moves were added in the level
  std::string GameStartExtraMovesType = "none";  // how the moves offered before it are paid: "coin" or "ad"
  std::vector<int> SelectedBoostList;            // boosters chosen for the level, by catalogue id
  int AdBidCorridorInterstitialFailTimes = 0, AdBidCorridorRewardedFailTimes = 0;
  bool IsEuropeanCountry = false;
  int ATTStatus = -2;  // what the player said to being tracked
  DeviceInfoAdWay GetDeviceInfoAdWay() const { return m_deviceInfoAdWay; }
  void SetDeviceInfoAdWay(DeviceInfoAdWay way);  // "no adverts" is final

  // --- the game doesn't call these yet ---
  bool CheckMediaSourceContainData(std::string_view fragment) const;
  bool GetActReportedState(int actId) const;
  void SetActReportedState(int actId, bool state);
  int GetCurLevelMapID() const;  // 90 levels each
  Pref<bool>& IsMaxLevelSuccessInterrupt();
  bool IsPraisePopIntervalEnoughP1() const;
  int MapID = 0, EditorFuuuMicroAdjustStep = 0, AdBidCorridorBannerFailTimes = 0;
  bool IsSwitchBanner = true;

 private:
  User();
  ~User() override;  // in User.cpp, with all that it takes: half of the game includes this header
  static int FailKey(int key);
  void InitUserData();
  void LoginNumberAdd();
  bool IsOnNewDay();
  void OnNewDayGameStartReset();
  void CheckNewDay();
  void OnNewDay();
  void UpdateDay();
  void UpdateDayAgoPassLevel();
  void ResetDateTime();
  void NoteClock(const core::DateTime& device);
  void GoByDevice();
  void MaxLevelChange();
  void InitSessionPassLevelTimes();
  void RefreshLastFivePassTimeData();
  void CheckUserPurchaseTypeServerDate();

  Pref<int> m_seasonTheme{static_cast<UserBaseDB*>(this), "SeasonActivityCurTheme"};
  bool m_areRowsLoaded = false, m_isInitTable = false, m_getServerPurchaseType = false,
       m_isUpdateFirstTryStepAdjustment = false, m_hasCopy = false;
  float m_sinceStart = 0, m_sinceNewDayCheck = 0, m_untilWrite = 60, m_deleteDelayTimer = 0,
        m_appTimeClock = 0;
  double m_clockNotedAt = 0;  // as LastUpdateAppTimeDate was: by engine::Time::Real(), which nobody can turn
  std::map<int, bool> m_actReportedState;
  DeviceInfoAdWay m_deviceInfoAdWay = DeviceInfoAdWay::Default;
};

}  // namespace player
