/*
 * Ties typed members to named entries in the player's preferences, so the rest of the game handles
 * fields rather than raw keys. Each field is built in place from its owner and a key, or from
 * another field whose bits it shares, and some add a starting value for players who have nothing
 * stored. Five fields also carry a hook that receives the old and the new value, which is how a
 * plain write can lead to further effects. The key text and the meaning of stored values must
 * outlive code changes, because players' devices already hold them.
 */
#pragma once
// What single features keep of the player in the preferences. Everybody reaches it through User.
#include "player/UserBaseKeys.h"

namespace player {

// The UserBaseKeys part is built before the fields here and destroyed after them, so the this that
// each field receives already has a finished base behind it. Fields are built from top to bottom,
// which matters for those that are handed another field instead of this.
class UserFeatureKeys : public UserBaseKeys {
 public:
  // Runs the initializers written beside the fields. With no body here, they are expanded where
  // the constructor is defined and not in each file that includes this header. An entry for a
  // field in the constructor's own initializer list would replace the key and starting value given
  // below.
  UserFeatureKeys();
  // The override compiles only because the base destructor is virtual, so deleting the object
  // through a base pointer also destroys the fields declared here.
  ~UserFeatureKeys() override;

  // --- level-complete ad doubling and ad value ---
  PrefOnce LevelCompleteCoinsFirstDoubleAdShow{this, "LevelCompleteCoinsFirstDoubleAdShow"};
  // Has its own key apart from the ad being shown, so an ad that was shown but did not lead to a
  // doubling can still be told from one that did.
  PrefOnce LevelCompleteCoinsFirstDoubleSuccess{this, "LevelCompleteCoinsFirstDoubleSuccess"};
  // The 0 has to be spelled out because the hook is the fourth argument. The hook is declared
  // further down, which works because member initializers are compiled as if the whole class were
  // already known.
  Pref<float> FirstCpm{this, "FirstCpm", 0, &FirstCpmWritten};

  // --- prediction tags, play statistics and profit ---
  Pref<int> PredictSpendTag{this, "PredictSpendTag", -1};
  // Starts at -1 like the spend tag above, so a tag of 0 can be told from no prediction yet. Code
  // that tests for a tag should compare with -1 and not rely on zero meaning none.
  Pref<int> PredictChurnTag{this, "PredictChurnTag", -1};
  Pref<bool> ReportUserType{this, "s_ReportUserType"};
  Pref<int> TodayPlayerActiveTime{this, "TodayPlayerActiveTime"};
  // Kept as text while today's time is an int, and nothing in the declaration checks the format.
  // Whoever writes it and whoever parses it must agree, and a parser has to cope with an empty
  // string for a new player.
  Pref<std::string> LastPlayerActiveAllTime{this, "LastPlayerActiveAllTime"};
  Pref<std::string> LastPlayerActiveAllDay{this, "LastPlayerActiveAllDay"};
  // A whole number, so the fraction of an average is lost: 25 over two days is kept as 12 or 13,
  // depending on how the writer rounds, and not as 12.5.
  Pref<int> AverageDayActiveTime{this, "AverageDayActiveTime"};
  Pref<int> FailLevelCount{this, "FailLevelCount"};  // read by no feature any more; players have it
  Pref<int> PassTotalTime{this, "PassTotalTime"};
  // The next two are read by no feature any more; players have them.
  Pref<int> PassTotalSteps{this, "PassTotalSteps"};
  Pref<int> AfterAddFiveCount{this, "AfterAddFiveCount"};
  Pref<int> UseBoosterCount{this, "UseBoosterCount"};
  // The next three are read by no feature any more; players have them.
  Pref<int> UseCoinCount{this, "UseCoinCount"};
  Pref<int> OpenStoreCount{this, "OpenStoreCount"};
  Pref<int> ClickWareCount{this, "ClickWareCount"};
  Pref<bool> IsForecastUser{this, "IsForecastUser"};
  Pref<float> IntervalActiveDaysRate{this, "IntervalActiveDaysRate"};
  Pref<bool> IsReportActiveData{this, "IsReportActiveData"};
  Pref<bool> IsProfitAccumulateUser{this, "IsProfitAccumulateUser"};
  // A float keeps about seven significant digits, so small amounts vanish once the sum is large.
  // Around 32768 neighbouring values lie about 0.0039 apart, and adding 0.001 there leaves the sum
  // unchanged.
  Pref<float> UserAccumulateProfit{this, "UserAccumulateProfit"};
  Pref<float> LastValidLikePlayValue{this, "LastValidLikePlayValue"};

  // --- level pace, failures, streak start and level restore ---
  PrefList<float> LastFivePassTotalTime{this, "LastFivePassTotalTime"};
  // -1 means that no earlier session has been recorded, since 0 is a possible result for a session
  // in which no level was passed.
  Pref<int> LastSessionPassTimes{this, "LastSessionPassTimes", -1};
  // The five is only in the name; the declaration sets no length. Code that appends has to drop
  // the oldest entry itself, and code that averages should divide by the actual length, which is
  // below five at first and may be zero.
  PrefList<int> LastFiveSessionPassTimesList{this, "LastFiveSessionPassTimesList"};
  Pref<int> SameLevelFailTimes{this, "SameLevelFailTimes"};  // read by no feature any more; players have it
  Pref<int> CurLevelGameStuckTimes{this, "CurLevelGameStuckTimes"};
  Pref<int> TotalGameStuckTimes{this, "TotalGameStuckTimes"};
  // Writes go through OpenMaxLevelWritten, so an assignment here can do more than store a number.
  // Keep that in mind when setting it from restored or test data.
  Pref<int> OpenMaxLevel{this, "OpenMaxLevel", 0, &OpenMaxLevelWritten};
  Pref<int> StreakNumAfterSpecifiedLevel{this, "StreakNumAfterSpecifiedLevel"};
  Pref<int> StreakNumBeginLevel{this, "StreakNumBeginLevel"};
  Pref<int> RecordLevelRestoreTimes{this, "RecordLevelRestoreTimes"};

  // --- sessions, logins and app time ---
  Pref<int> EveryDayLoginNumber{this, "EveryDayLoginNumber"};  // read by no feature any more; players have it
  Pref<int> LastLeaveAppTime{this, "LastLeaveAppTime"};
  Pref<int> DailySessionIndex{this, "DailySessionIndex"};
  Pref<int> DailySessionStepIndex{this, "DailySessionStepIndex"};
  Pref<bool> IsReloadUser{this, "IsReloadUser"};

  // --- permission prompts, notifications and connection ---
  Pref<int64_t> NotificationGuideLastClosedTime{this, "NotificationGuideLastClosedTime"};
  Pref<int> NotificationGuideShowTimes{this, "NotificationGuideShowTimes"};
  // Starts at -1 because day 0 is a real day number: with a start of 0, a prompt shown on day 0
  // would look the same as one never shown. One field serves both prompts, so showing either moves
  // the day for both.
  Pref<int> AttOrNotificationGuideLastShownDayN{this, "AttOrNotificationGuideLastShownDayN", -1};
  Pref<bool> PushSystemSwitch{this, "s_PushSystemSwitch"};
  // The key shares nothing with the member name, so a search for the stored entry has to use the
  // key text. Starts at 1, which means a player without an entry does not read as 0.
  Pref<int> LocalPushNotificationState{this, "OrvixNotificationKey", 1};
  Pref<std::string> CTCellularDataRestrictedState{this, "s_CTCellularDataRestrictedState"};

  // --- area building ---
  Pref<int> MiniBuildCurrencyCount{this, "MiniBuildCurrencyCount", 0, &MiniBuildCurrencyCountWritten};
  Pref<int> MiniBuildCurAreaIsPlayOpenDialog{this, "MiniBuildCurAreaIsPlayOpenDialog"};
  Pref<int> MiniBuildCurAreasId{this, "MiniBuildCurAreasId"};
  Pref<int> MiniBuildUpgradeVersion{this, "MiniBuildUpgradeVersion"};
  // Many yes-or-no answers under one key. A bit number that has been handed out must keep its
  // meaning, because renumbering would make saved bits answer for different builds.
  PrefBits MiniBuildFinishBuild{this, "MiniBuildFinishBuild"};
  Pref<int> MiniBuildCurFinishBuildTask{this, "MiniBuildCurFinishBuildTask"};
  Pref<std::string> MiniBuildFinishAreas{this, "MiniBuildFinishAreas"};
  Pref<int> MiniBuildGuideStep{this, "MiniBuildGuideStep"};
  Pref<int> MiniBuildCurrencyType{this, "MiniBuildCurrencyType"};
  Pref<int> MiniBuildPopNumber{this, "MiniBuildPopNumber"};
  Pref<int> MiniBuildReplenishDiamondVersion{this, "MiniBuildReplenishDiamondVersion"};
  Pref<int> MiniBuildAreasOrder{this, "MiniBuildAreasOrder"};
  Pref<int> MiniBuildOrderTestVersion{this, "MiniBuildOrderTestVersion"};
  Pref<bool> MiniBuildIsResetProcess{this, "MiniBuildIsResetProcess"};

  // --- break-through events (cake adventure, missile race) ---
  Pref<int> CakeAdventureAccumulateCount{this, "NewCakeAdventureAcculateCount"};
  Pref<int> CakeAdventureOpenTimes{this, "CakeAdventureOpenTimes"};
  // One field for both events, so progress written by one is seen by the other. The misspelling is
  // in the key as well, so the member can be renamed freely but the key cannot.
  Pref<int> CakeOrMisslePassedLevel{this, "CakeOrMisslePassedLevel"};
  Pref<int> MissileRaceAccumulateCount{this, "NewMissileRaceAccumulateCount"};
  Pref<int> MissileRaceOpenTimes{this, "MissileRaceOpenTimes"};

  // --- ice-break, saving-pot and double gift packs ---
  Pref<bool> IsBuyBreakIceGiftBag{this, "IsBuyBreakIceGiftBag"};
  Pref<int> SavingPotCoinCount{this, "SavingPotCoinCount"};
  // Ranks of the saving pot start at 1, whereas DoubleGiftBagsRank starts at 0. Code shared
  // between the two packs must not assume the same first rank.
  Pref<int> SavingPotRank{this, "SavingPotRank", 1};
  Pref<int> SavingPotOpenTimes{this, "SavingPotOpenTimes"};
  // Has the same start as SavingPotRank, so for a new player the highest rank bought equals the
  // current rank although nothing was bought. A comparison of the two alone does not prove a
  // purchase.
  Pref<int> SavingPotPurchaseMaxRank{this, "SavingPotPurchaseMaxRank", 1};
  Pref<bool> SavingPotLastIsBuy{this, "SavingPotLastIsBuy"};
  PrefBits SavingPotForcePop{this, "SavingPotForcePop"};
  Pref<int> SavingPot_PassLevel{this, "SavingPot_PassLevel"};
  // The key lacks the word Daily that the member has. The declaration does nothing at midnight, so
  // the count becomes daily only through code that sets it back.
  Pref<int> DoubleGiftBagsDailyPopCount{this, "DoubleGiftBagsPopCount"};
  Pref<int> DoubleGiftBagsRank{this, "DoubleGiftBagsRank"};
  Pref<bool> DoubleGiftBags_Normal_SoldOut{this, "DoubleGiftBagsNormalSoldOut"};
  Pref<bool> DoubleGiftBags_Plus_SoldOut{this, "DoubleGiftBagsPlusSoldOut"};

  // --- free goods, free rewards, ad purchase reward and remove-ads pack ---
  Pref<int> FreeGoodsAccumulateClaimCount{this, "s_FreeGoodsAccumulateClaimCount"};
  Pref<int> FreeGoodsSerialClaimCount{this, "s_FreeGoodsSerialClaimCount"};
  Pref<int> FreeGoodsCumulativeCollectionDays{this, "FreeGoodsCumulativeCollectionDays"};
  Pref<int> FreeGoodsContinuousCollectionDays{this, "FreeGoodsContinuousCollectionDays"};
  Pref<int> FreeGoodsBtnClickTimes{this, "FreeGoodsBtnClickTimes"};
  Pref<int> FreeGoodsDailyCollectionCount{this, "FreeGoodsDailyCollectionCount"};
  Pref<int> FreeGoodsCollectionAll{this, "FreeGoodsCollectionAll"};
  Pref<bool> FreeRewardState{this, "FreeRewardState"};
  Pref<bool> FreeRewardPreviewShown{this, "FreeRewardPreviewShown"};
  Pref<int> RemoveADPackState{this, "RemoveADPackState"};

  // --- purchases ---
  Pref<int> FirstShopPurchaseSuccess{this, "First_Shop_Purchase_Success"};
  // -1 keeps 0 free as a real mode, so test for -1 to find a player without one.
  Pref<int> PurchaseMode{this, "Purchase_Mode", -1};
  // The key is in lower case and differs from the member name. Writes pass through
  // User_Purchase_Day_NWritten.
  Pref<int> User_Purchase_Day_N{this, "purchase_day_n", 0, &User_Purchase_Day_NWritten};
  Pref<int> ReinstallDayn{this, "reinstall_day_n"};
  Pref<float> IAPRevenue{this, "IAPRevenue"};

  // --- water race ---
  Pref<std::string> WaterRaceAIsConvertStr{this, "WaterRaceAIsConvertStr"};
  Pref<std::string> WaterRaceProgressLastFormatStr{this, "WaterRaceProgressLastFormatStr"};
  Pref<std::string> WaterRaceProgressUnConnectFormatStr{this, "WaterRaceProgressUnConnectFormatStr"};
  Pref<std::string> WaterRaceUnConnectRankStr{this, "WaterRaceUnConnectRankStr"};
  Pref<int> WaterRaceTodayWinTimes{this, "WaterRaceTodayWinTimes"};
  Pref<int> WaterRaceWinCount{this, "WaterRaceWinCount"};
  Pref<bool> WaterRaceFirstPop{this, "WaterRaceFirstPop"};  // read by no feature any more; players have it
  Pref<std::string> WaterRaceDailyPopTime{this, "WaterRaceDailyPopTime"};
  Pref<int> WaterRaceRoundCount{this, "WaterRaceRoundCount", 1};
  Pref<int> WaterRaceOpenTimes{this, "WaterRaceOpenTimes"};
  Pref<bool> WaterRaceIsOpenCurRound{this, "WaterRaceIsOpenCurRound"};
  Pref<int> WaterRacePosterIndex{this, "WaterRacePosterIndex", 1};
  // Begins at the same poster as WaterRacePosterIndex, so for a new player the current and the
  // next poster are the same until one of them is written.
  Pref<int> WaterRacePosterNextIndex{this, "WaterRacePosterNextIndex", 1};
  Pref<int> WaterRaceRank{this, "WaterRaceRank", 2};
  // Both rank fields start at 2, so a check for rank 1 fails for a player who has not raced yet.
  // With a start of 1, such a player would look like a winner.
  Pref<int> WaterRaceLastRoundRank{this, "WaterRaceLastRoundRank", 2};
  Pref<bool> WaterRaceFirstOpenGuideCompleted{this, "WaterRaceFirstOpenGuideCompleted"};
  Pref<int> WaterRaceActivityType{this, "WaterRaceActivityType"};
  Pref<std::string> WaterRaceRoundLevelsConfig{this, "WaterRaceRoundLevelsConfig"};
  PrefList<int> WaterRaceBoxRewardStates{this, "WaterRaceBoxRewardStates"};

  // --- race voyage ---
  // Read by no feature any more; players have it.
  Pref<bool> RaceVoyageIsUnlockPop{this, "RaceVoyageIsUnlockPop"};
  Pref<bool> RaceVoyageIsStart{this, "RaceVoyageIsStart"};
  Pref<std::string> RaceVoyageDailyPopTime{this, "RaceVoyageDailyPopTime"};
  Pref<int> RaceVoyageStartCount{this, "RaceVoyageStartCount"};
  Pref<int> RaceVoyageCurStageStartTime{this, "RaceVoyageCurStageStartTime"};
  Pref<int> RaceVoyageLevelSum{this, "RaceVoyageLevelSum"};
  Pref<int> RaceVoyageStageNum{this, "RaceVoyageStageNum", 1};
  // Starts at -1 so that an id of 0 is not mistaken for a missing winner.
  Pref<int> RaceVoyageWinID{this, "RaceVoyageWinID", -1};
  // Read by no feature any more; players have it.
  Pref<bool> RaceVoyageIsCanGetReward{this, "RaceVoyageIsCanGetReward"};
  Pref<std::string> RaceVoyageRobots{this, "RaceVoyageRobots"};
  Pref<int> RaceVoyageUserLoop{this, "RaceVoyageUserLoop"};
  PrefList<int> RaceVoyageStageRoundList{this, "RaceVoyageStageRoundList"};
  PrefList<int> RaceVoyageLastOpenList{this, "RaceVoyageLastOpenList"};
  Pref<int> RaceVoyageEventDown{this, "RaceVoyageEventDown"};
  Pref<int> RaceVoyageSamestageDown{this, "RaceVoyageSamestageDown"};
  Pref<int> RaceVoyageSameMatchDown{this, "RaceVoyageSameMatchDown"};

  // --- other timed events ---
  PrefBits PeriodicActivityPopSwitch{this, "PeriodicActivityPopSwitch"};
  Pref<int> PropellerChaseTodayWinTimes{this, "PropellerChaseTodayWinTimes"};

  // --- season pass ---
  Pref<int> SeasonActivityCount{this, "SeasonActivityCount"};
  Pref<bool> SeasonActivityIsOpenBeginUI{this, "SeasonActivityIsOpenBeginUI"};
  Pref<bool> SeasonActivityIsWaitPassLevelForNextLoop{this, "SeasonActivityIsWaitPassLevelForNextLoop"};
  // Starts as true, so a missing entry means yes. Deleting the key therefore switches it on again;
  // to switch it off, false has to be written.
  Pref<bool> SeasonActivityIsPlayViewAnim{this, "SeasonActivityIsPlayViewAnim", true};
  PrefBits SeasonRewardPop{this, "SeasonRewardPop"};
  Pref<int> SeasonRewardPopDayn{this, "SeasonRewardPopDayn"};
  Pref<int> SeasonRewardPopTimes{this, "SeasonRewardPopTimes"};

  // --- everlasting treasure ---
  Pref<int> EverlastingTreasureCurStage{this, "s_EverlastingTreasureCurStage", 1};
  Pref<int> EverlastingTreasureActivityType{this, "s_EverlastingTreasureActivityType", 1};
  // Uses PrefNot where its neighbours use Pref. Check how that type treats the stored value before
  // changing it to Pref<bool>, because players' existing entries were written through it.
  PrefNot EverlastingTreasureFirstPop{this, "s_EverlastingTreasureFirstPop"};
  Pref<int> EverlastingTreasureCirclePopCount{this, "s_EverlastingTreasureCirclePop"};
  // Starts as the text default and not as an empty string, so a test for emptiness does not
  // recognise a player without an entry.
  Pref<std::string> EverlastingTreasurePChangeStr{this, "EverlastingTreasurePChangeStr", "default"};
  Pref<int> EverlastingTreasureActivityOpenTime{this, "EverlastingTreasureActivityOpenTime"};

  // --- fly dog ---
  Pref<int> FlyDogCurPassLevel{this, "_FlyDogCurPassLevel"};
  Pref<int> FlyDogCurLevelRank{this, "FlyDogCurLevelRank"};
  Pref<int> FlyDogDifficultyRank{this, "FlyDogDifficultyRank"};
  Pref<int> FlyDogCurRankLives{this, "FlyDogCurRankLives"};
  PrefBits FlyDogIsClaimThisRewardBit{this, "FlyDogIsClaimThisRewardBit"};
  Pref<int> FlyDogLastOpenUILevel{this, "FlyDogLastOpenUILevel"};
  Pref<int> FlyDogLastOpenUILives{this, "FlyDogLastOpenUILives"};
  Pref<bool> FlyDogIsFinishAllLevel{this, "FlyDogIsFinishAllLevel"};
  Pref<bool> FlyDogIsDownRank{this, "FlyDogIsDownRank"};
  Pref<bool> FlyDogIsGuide{this, "FlyDogIsGuide"};
  Pref<int> FlyDogOpenTimes{this, "FlyDogOpenTimes"};
  Pref<int> FlyDogCurRankStartTimes{this, "FlyDogCurRankStartTimes"};
  Pref<int> FlyDogPosterIndex{this, "FlyDogPosterIndex", 1};
  Pref<int> FlyDogPosterFirstLevel{this, "FlyDogPosterFirstLevel", 3};
  Pref<bool> FlyDogPosterFailPopup{this, "FlyDogPosterFailPopup"};
  Pref<int> FlyDogHighestReachLevelFromLastOpen{this, "FlyDogHighestReachLevelFromLastOpen"};
  Pref<bool> FlyDogIsPop{this, "FlyDogIsPop"};
  Pref<bool> FlyDogFirstRewardIsPop{this, "FlyDogFirstRewardIsPop"};
  Pref<bool> FlyDogIsShowRedPoint{this, "FlyDogIsShowRedPoint"};
  Pref<int> FlyDogRewardPopTimes{this, "FlyDogRewardPopTimes"};

  // --- super lollipop ---
  Pref<int> SuperColorFlags{this, "SuperColorBombFlags"};  // from bit 10 on: how often levels were adjusted
  // These own no key and work on SuperColorFlags, which therefore has to stay declared above them:
  // members are built in declaration order. Bits 2 to 9 are claimed by no field here, and a new
  // flag must stay below bit 10 or it would change the count.
  PrefBit SuperColorBombIsUnLock{SuperColorFlags, 0, true}, SuperColorBombIsGetReward{SuperColorFlags, 1};
  Pref<int> SuperColorWinLevel{this, "SuperColorWinLevel"};
  Pref<int> SuperColorActiveWinLevel{this, "SuperColorActiveWinLevel"};
  PrefBits SuperColorFirstInLevel{this, "SuperColorFirstInLevel"};
  Pref<bool> SuperColorMenuPlayUpgradeGuideFinished{this, "SuperColorMenuPlayUpgradeGuideFinished"};
  Pref<bool> SuperColorMenuPlayPrewarmGuideFinished{this, "SuperColorMenuPlayPrewarmGuideFinished"};
  Pref<bool> SuperColorMenuPlayUnlockGuideFinished{this, "SuperColorMenuPlayUnlockGuideFinished"};

  // --- mini games ---
  Pref<int> LastPassLevelShowMini{this, "LastPassLevelShowMini", -1, &LastPassLevelShowMiniWritten};
  // -1 is not a valid position in a list, so this and the two indexes after it must be checked
  // before they are used to look something up.
  Pref<int> ShowMiniLevelIdx{this, "ShowMiniLevelIdx", -1};
  Pref<int> CurrentCycleMiniGameTypeIndex{this, "CurrentCycleMiniGameTypeIndex", -1};
  Pref<int> CurrentTakeOffMiniGameTypeIndex{this, "CurrentTakeOffMiniGameTypeIndex", -1};
  PrefList<int> AllMiniGameTypeProLst{this, "AllMiniGameTypeProLst"};
  Pref<int> MiniGameTrycount{this, "MiniGameTrycount"};
  Pref<bool> MiniGameIsGuide{this, "s_MiniGameIsGuide"};

  // --- teams and team events ---
  Pref<int> GuildHelpTimes{this, "GuildHelpTimes"};
  Pref<int> TeamIsGuide{this, "TeamIsGuide"};
  Pref<std::string> TeamFreeLives{this, "TeamFreeLives"};
  Pref<int> TeamRequestRemainTime{this, "s_TeamRequestRemainTime"};
  Pref<bool> TeamHaveBeenJoinTeam{this, "TeamHaveBeenJoinTeam"};
  // -1 stands apart from stage 0, so a team event without a stage yet is not taken for one at its
  // first stage.
  Pref<int> TeamGVEStage{this, "TeamGVEStage", -1};
  Pref<int> TeamPack_BuyState{this, "s_TeamPack_BuyState"};
  Pref<int> TeamPack_UIPopState{this, "s_TeamPack_UIPopState"};

  // --- profile and leaderboards ---
  Pref<std::string> PlayerName{this, "PlayerName"};
  // Starts at -2 while UserHeadFrameId starts at 0. A test against -1 alone misses a player who
  // has no entry.
  Pref<int> UserHeadIconId{this, "UserHeadIconId", -2};
  Pref<int> UserHeadFrameId{this, "UserHeadFrameId"};
  PrefList<int> LeaderboardPersonalRoundIntLst{this, "LeaderboardPersonalRoundIntLst"};
  Pref<int> LeaderboardLocalSeasonTime{this, "LeaderboardLocalSeasonTime"};
  Pref<std::string> LeaderboardPlayerLocalRegion{this, "LeaderboardPlayerLocalRegion", "Local"};
  // Holds Local until a region is written, as the players' region does. The two have separate
  // keys, so changing the region for one board leaves the other alone.
  Pref<std::string> LeaderboardTeamsLocalRegion{this, "LeaderboardTeamsLocalRegion", "Local"};
  Pref<bool> LeaderboardIsUnlock{this, "LeaderboardUnlock"};

  // --- buffs, boosters, guides and switches ---
  Pref<std::string> DoubleRepayBuffEndTime{this, "DoubleRepayBuffEndTime"};
  // Despite its name this is no single yes or no but an int whose two lowest bits belong to the
  // guides below. A value of 2 has only bit 1 set, the streak bit, so a test for non-zero would be
  // true although bit 0 is clear.
  Pref<int> BuffProgressIsGuide{this, "BuffProgressIsGuide"};
  PrefBit UltimateProgressIsGuide{BuffProgressIsGuide, 0}, StreakProgressIsGuide{BuffProgressIsGuide, 1};
  PrefBits CommonBitSwitch{this, "CommonBitSwitch"};

  // --- attribution and campaigns ---
  Pref<std::string> UserCampaign{this, "UserCampaign"};
  Pref<bool> IsReportUserCampaign{this, "IsReportUserCampaign"};
  Pref<std::string> UserServerCampaign{this, "UserServerCampaign"};
  Pref<std::string> UserServerContributor1MediaSource{this, "s_UserServerContributor1MediaSource"};
  Pref<std::string> UserServerAttributedTouchTime{this, "s_UserServerAttributedTouchTime"};
  Pref<std::string> UserServerAfAd{this, "s_UserServerAfAd"};
  // Covers only the server's campaign. The campaign kept in UserCampaign has its own flag,
  // IsReportUserCampaign, so reporting one does not mark the other as reported.
  Pref<bool> IsReportUserServerCampaign{this, "IsReportUserServerCampaign"};
  Pref<std::string> AfDeepLinkMediaSource{this, "s_AfDeepLinkMediaSource"};
  Pref<std::string> AfDeepLinkCampaign{this, "s_AfDeepLinkCampaign"};
  Pref<std::string> AfDeepLinkCampaignId{this, "s_AfDeepLinkCampaignId"};
  Pref<std::string> AfDeepLinkValue{this, "s_AfDeepLinkValue"};
  Pref<std::string> AppInstanceId{this, "AppInstanceId"};
  // The key lacks an s that the member name has. Saved ids are found under that exact spelling, so
  // it has to stay.
  Pref<std::string> AppsflyerId{this, "AppflyerId"};

  // --- analytics report flags and social-network milestones ---
  // Read by no feature any more; players have it.
  Pref<bool> IsReportTodayDeviceInfo{this, "IsReportTodayDeviceInfo"};
  Pref<bool> SdkInitStateReported{this, "SdkInitStateReported"};
  Pref<bool> MaxTutorialCompleteReported{this, "MaxTutorialCompleteReported"};
  Pref<bool> MaxEnergyDepletedReported{this, "MaxEnergyDepletedReported"};
  PrefBits FireBaseEventSwitch{this, "s_LevelContestFireBaseEventSwitch"};

  // --- versions, updates and content errors ---
  Pref<int> VersionUpgradeRewardId{this, "VersionUpgradeReward"};
  Pref<int> UserUpdateRewardCode{this, "UserUpdateRewardCode"};
  Pref<int> UserUpdateUUIDTypeCode{this, "UserUpdateUUIDTypeCode"};
  Pref<std::string> DateOfUpdateInvitation{this, "UpdateInvitation"};
  Pref<bool> IsGotoUpdateInvitation{this, "IsGotoUpdateInvitation"};
  Pref<std::string> UserDelayRewardFormatStr{this, "s_UserDelayRewardFormatStr"};
  Pref<std::string> LocalErrorABFileNames{this, "LocalErrorABFileNames"};

  // --- accounts and sign-in ---
  Pref<bool> CheckedFacebookOrAppleLoginOnStart{this, "CheckedFacebookOrAppleLoginOnStart"};
  // Starts as the text none, so compare with that word and not with an empty string.
  Pref<std::string> GameCenterLoginState{this, "GameCenterLoginState", "none"};
  Pref<std::string> GpgBindingDismissedUid{this, "GpgBindingDismissedUid"};
  Pref<bool> NeedsAccountSwitchSync{this, "NeedsAccountSwitchSync"};
  Pref<std::string> AccountSwitchDataFrom{this, "AccountSwitchDataFrom"};
  Pref<std::string> AccountSwitchLogType{this, "AccountSwitchLogType"};
  Pref<std::string> LinkedAccountsDataJson{this, "LinkedAccountsData"};

  // --- read by no feature any more; players have them ---
  Pref<int> BeforeAddFiveCount{this, "BeforeAddFiveCount"};
  Pref<int> LastFailLevel{this, "LastFailLevel"};
  Pref<int> RecordLevelDataBytesCount{this, "RecordLevelDataBytesCount", -1};
  Pref<int64_t> ATTGuideLastClosedTime{this, "ATTGuideLastClosedTime"};
  Pref<int> MiniBuildHalfAreasReward{this, "MiniBuildHalfAreasReward"};
  Pref<int> MiniBuildEndAreasReward{this, "MiniBuildEndAreasReward"};
  Pref<int> CakeAndMissileAccumulateCountPreLevel{this, "CakeAndMissAccumulateCountPreLevel"};
  Pref<int> BreakThroughAccumulateCount{this, "BreakThroughAccumulateCount"};
  PrefNot BreakThroughBannerVersionUpgradeSymbol{this, "BreakThroughBannerVersionUpgradeSymbol"};
  Pref<bool> IsFirstOpenBreakIceTwo{this, "IsFirstOpenBreakIceTwo", true};
  Pref<int> DoubleGiftBagsVersion{this, "DoubleGiftBagsVersion"};
  Pref<int> FreeGoodsAdEndTime{this, "FreeGoodsAdEndTime"};
  Pref<std::string> FreeGoodsFirstRewardRefreshTime{this, "FreeGoodsFirstRewardRefreshTime"};
  Pref<bool> WaterRaceNewCycleShouldPopped{this, "WaterRaceNewCycleShouldPopped"};
  Pref<bool> WaterRaceActivityOver{this, "WaterRaceActivityOver"};
  Pref<bool> WaterRaceUnLockFirstPop{this, "WaterRaceUnLockFirstPop"};
  Pref<float> WaterRaceBaseTime{this, "WaterRaceBaseTime"};
  Pref<bool> WaterRaceCurRoundJumpToMainPageCompleted{this, "WaterRaceCurRoundJumpToMainPageCompleted"};
  Pref<bool> WaterRaceCurRoundReachFinishedLine{this, "WaterRaceCurRoundReachFinishedLine"};
  Pref<bool> RaceVoyageIsFirstPop{this, "RaceVoyageIsFirstPop"};
  Pref<bool> RaceVoyageCurRoundJumpToMainPageCompleted{this, "RaceVoyageCurRoundJumpToMainPageCompleted"};
  Pref<bool> SeasonActivityIsSendLive{this, "SeasonActivityIsSendLive"};
  Pref<bool> SeasonActivityIsKeepProgress{this, "SeasonActivityIsKeepProgress"};
  Pref<int> SeasonActivityClaimEndRewardTimes{this, "SeasonActivityClaimEndRewardTimes", 1};
  Pref<int> SeasonVersion{this, "SeasonVersion"};
  // The key speaks of a shop id where the member speaks of a reward id, so look for the key text
  // when searching saved data.
  Pref<int> EverlastingTreasureCurRewardID{this, "s_EverlastingTreasureCurShopID", -1};
  Pref<int> FlyDogPosterNextIndex{this, "FlyDogPosterNextIndex", 1};
  Pref<int> FlyDogPosterNextFirstLevel{this, "FlyDogPosterNextFirstLevel", 3};
  Pref<bool> FlyDogPosterNextFailPopup{this, "FlyDogPosterNextFailPopup"};
  Pref<int> TeamPackVersion{this, "s_TeamPackVersion"};
  PrefNot DoubleRepayBuffVersionUpgradeSymbol{this, "DoubleRepayBuffVersionUpgradeSymbol"};
  PrefBits FrontBoosterAutoSelectSwitch{this, "s_FrontBoosterAutoSelectSwitch"};
  Pref<bool> LocalIsErrorHotfixAsset{this, "LocalIsErrorHotfixAsset"};
  Pref<bool> IsFinishFirstForecast{this, "IsFinishFirstForecast"};
  Pref<bool> IsModifyMaxLevelDesignUpdateErrorFinish{this, "IsModifyMaxLevelDesignUpdateErrorFinish"};
  Pref<int> AppTimeOffset{this, "s_AppTimeOffset"};
  Pref<bool> ATTShouldShow{this, "ATTShouldShow"};
  Pref<bool> ATTHasShown{this, "ATTHasShown"};
  Pref<int> ATTGuideShowTimes{this, "ATTGuideShowTimes"};
  PrefNot IsPopUpConnectionLostUI{this, "IsPopUpConnectionLostUI"};
  Pref<bool> MiniBuildIsOpen{this, "MiniBuildIsOpen"};
  Pref<std::string> MiniBuildFeedbackURL{this, "MiniBuildFeedbackURL"};
  Pref<int> MiniBuildHotfixResourceVersion{this, "MiniBuildHotfixResourceVersion", 1};
  Pref<int> BreakIceGiftBagPopupTimes{this, "BreakIceGiftBagPopupTimes"};
  Pref<int> PurchaseAdHaveReward{this, "PurchaseAdHaveReward"};
  Pref<int> RaceVoyageStageContinueVictory{this, "RaceVoyageStageContinueVictory"};
  Pref<int> RaceVoyageStageContinueFail{this, "s_RaceVoyageStageContinueFail"};
  Pref<bool> RaceVoyageStartGuideCompleted{this, "RaceVoyageStartGuideCompleted"};
  Pref<int> AccumulateActivityPassLevelCount{this, "AccumulateActivityPassLevelCount"};
  Pref<int> UploadSeasonErrorCount{this, "UploadSeasonErrorCount"};
  Pref<int> EverlastingTreasureCurPosterConfigID{this, "EverlastingTreasureCurPosterConfigID", 1};
  Pref<int> EverlastingTreasureNextPosterConfigID{this, "EverlastingTreasureNextPosterConfigID", 1};
  Pref<int> EverlastingTreasurePlanACurP{this, "EverlastingTreasurePlanACurP", -1};
  Pref<int> EverlastingTreasurePlanAMaxP{this, "EverlastingTreasurePlanAMaxP", -1};
  Pref<int> EverlastingTreasurePlanBCurP{this, "EverlastingTreasurePlanBCurP", -1};
  Pref<int> FlyDogPosterFailNumbers{this, "FlyDogPosterFailNumbers", 3};
  Pref<int> FlyDogPosterNextFailNumbers{this, "FlyDogPosterNextFailNumbers", 3};
  Pref<bool> PetGuideSignal{this, "s_PetGuideSignal"};
  Pref<int> UpdateDeviceToServerVersion{this, "UpdateDeviceToServerVersion"};
  Pref<bool> IsUpdateDeviceToServer{this, "IsUpdateDeviceToServer"};
  Pref<std::string> GameCenterLoginUserId{this, "GameCenterLoginUserId"};
  Pref<bool> GMAccount{this, "s_GMAccount"};

 private:  // what follows from a new value; see UserWritten.cpp
  // The hooks are static and have no this, so they must reach the player's data some other way.
  // They get both values, which lets them tell a real change from a write of the same value.
  static void FirstCpmWritten(const float& before, const float& now);
  // Comparing both values shows how far the level moved: from 40 to 43 is three levels in one
  // write, so a single call need not mean a single new level.
  static void OpenMaxLevelWritten(const int& before, const int& now);
  // now - before is the amount gained, and is negative when currency was spent: from 50 to 35
  // gives -15.
  static void MiniBuildCurrencyCountWritten(const int& before, const int& now);
  static void User_Purchase_Day_NWritten(const int& before, const int& now);
  // The field starts at -1, so the hook should expect that value as well as real level numbers.
  static void LastPassLevelShowMiniWritten(const int& before, const int& now);
};

}  // namespace player
