/*
 * Declares the player's values as members that read and assign like plain variables, each tied to
 * a storage key, a starting value and, for six of them, a function that is told the old and the
 * new value. UserFeatureKeys, UserBaseDB and finally User build on this class, so one object holds
 * them all. The key and not the member's name identifies what is stored, and in many places the
 * two differ. UserBaseDB::ResetData sets the values back except for those it lists by address, so
 * a new value is lost on a reset unless it is added there.
 */
#pragma once
// The player's own values: identity, lives, coins, settings, progress, and what was counted for adverts and
// prompts. Everybody reaches them through User.
#include "db/Prefs.h"

namespace player {

using db::Pref;
using db::PrefBit;
using db::PrefBits;
using db::PrefLatch;
using db::PrefList;
using db::PrefNot;
using db::PrefOnce;

// To add a value, choose a key that no other member uses, including the retired ones at the end:
// players still have data under those. Renaming a member is harmless, but with a changed key the
// value stored so far is no longer found.
class UserBaseKeys : public db::PrefsDB {
 public:
  UserBaseKeys();
  ~UserBaseKeys() override;

  // --- login days and identity ---
  Pref<int> ActiveDay{this, "ActiveDay", 1};
  // Read by no feature any more; players have it.
  Pref<int> ActiveDayOfYear{this, "LastActiveDay_DayOfYear", -1};
  Pref<int> DailyLoginTimes{this, "DailyLoginTimes"};
  Pref<int> UserSeriesLoginCount{this, "UserSeriesLoginCount"};
  // Kept by ResetData: it tells of the device's first launch, not of the present player's.
  Pref<std::string> UserFirstLaunchTime{this, "UserFirstLaunchTime"};
  Pref<std::string> LastLoginTimeStr{this, "LastLoginTimeStr"};
  Pref<std::string> LastReportLoginTimeStr{this, "LastReportLoginTimeStr"};
  // CUID and CUIDType are both on the list that ResetData keeps, so an id never loses the type
  // that belongs to it.
  Pref<std::string> CUID{this, "CustomerUserID"};
  Pref<std::string> CUIDType{this, "UIDType"};
  Pref<std::string> VX_Device_ID{this, "VX_Device_ID"};
  // Unlike the device ids around it, this one isn't kept by ResetData; it is empty again once the
  // player begins anew.
  Pref<std::string> QNServer_UserID{this, "QNServer_UserId"};
  Pref<std::string> AppleUserIdKey{this, "AppleUserId"};
  // The channel's name, mail, id and picture are stored under Facebook_ keys, as is ChannelToken
  // in UserBaseDB. ResetData keeps none of these four.
  Pref<std::string> ChannelName{this, "Facebook_Name"};
  Pref<std::string> ChannelEmail{this, "Facebook_Email"};
  Pref<std::string> ChannelUid{this, "Facebook_Uid"};
  Pref<std::string> ChannelHeadUrl{this, "Facebook_HeadUrl"};
  // Kept by ResetData. Not to be confused with ChangeFacebookAppIDState among the retired values,
  // which has a key of its own and isn't kept.
  Pref<int> ChangeFacebookIOSAppIDState{this, "ChangeFacebookIOSAppIDState"};
  Pref<int> InstallUser{this, "installUser"};
  // Starts at -1, so a stored 0 can be told from a value that was never assigned. ResetData keeps
  // it.
  Pref<int> Tag{this, "matchDuplicateUser", -1};

  // --- lives, gems and settings ---
  Pref<int> Lives{this, "Lifes", 5, &LivesWritten};
  // GemsWritten learns just the two amounts, not where coins came from or went. User::AddGems and
  // SpendGems take that as well, and SpendGems refuses when there are too few; a plain assignment
  // does neither.
  Pref<int> Gems{this, "Gems", 0, &GemsWritten};
  Pref<float> RestoreLifeTimer{this, "RestLifeTimer"};
  Pref<int> UnlimitedLifeTime{this, "UnlimitedLifeTime", 0, &UnlimitedLifeTimeWritten};
  // Four switches in one number. 17 is 16 + 1, so bits 0 and 4 are set at first: Vibrate and
  // VibrateIsUpgrade begin as true, the other two as false.
  Pref<int> VibrateFlags{this, "Vibrate", 17};
  // These are views of VibrateFlags and store nothing themselves. They must stay below it, since
  // members are built in the order of declaration. The second argument is a position, not a mask:
  // position 2 has the value 4.
  PrefBit Vibrate{VibrateFlags, 0}, CheckVibrateSupport{VibrateFlags, 1}, IsVibrateSupport{VibrateFlags, 2};
  // Position 4, with the value 16. Position 3 has no member here.
  PrefBit VibrateIsUpgrade{VibrateFlags, 4};
  Pref<int> Music{this, "Music", 1};
  Pref<int> Sound{this, "Sound", 1};
  // The key says "Current" where the member says "Default". This level returns to -1 in ResetData,
  // while GameTimeScaleLevel and GameTimeScaleRemoteEffective below are kept as settings.
  Pref<int> GameDefaultTimeScaleLevel{this, "GameCurrentTimeScaleLevel", -1};
  Pref<int> GameTimeScaleLevel{this, "GameTimeScaleLevel", 1};
  Pref<bool> GameTimeScaleRemoteEffective{this, "GameTimeScaleRemoteEffective", true};
  Pref<std::string> LevelConfigVersion{this, "config.leveldata.file.version"};
  Pref<int> HotfixSuccessLevel{this, "HotfixSuccessLevel"};

  // --- guides and tips ---
  PrefList<int> NewGuid{this, "NewGuid"};
  Pref<int> LastGuideLevel{this, "LastGuideLevel"};
  Pref<int> HasOpenUserSurvey{this, "HasOpenUserSurvey"};

  // --- levels, results and difficulty ---
  Pref<int> DailySuccessTimes{this, "DailySuccessTimes"};
  // "Daily" in a name here doesn't mean that UserBaseDB::OnNewDayResetData sets the value to 0:
  // that function clears columns of two tables and none of the members in this class. Whoever adds
  // a daily value must see to its reset elsewhere.
  Pref<int> DailyFailedTimes{this, "DailyFailedTimes"};
  Pref<int> FailedTimes{this, "FailedTimes"};
  Pref<int> TotalFailCount{this, "TotalFailCount"};  // read by no feature any more; players have it
  Pref<int> UserCurrentDayPlayTime{this, "UserCurrentDayPlayTime"};
  Pref<int> ContinueWinLevel{this, "ContinueWinLevel"};  // read by no feature any more; players have it
  // Several flags in one number. User::GetLevelDifficultyAdjustFlags is true when all the flags
  // asked for are set: with 5 stored, asking for 4 gives true, but asking for 6 gives false,
  // because bit 2 is missing.
  Pref<int> LevelDifficultyAdjustFlags{this, "LevelDifficultyAdjustFlags"};
  // The main and the infinite levels count separately, so playing one doesn't disturb the other.
  // Code that means the level in play takes User::MaxLevelFailCount(), which picks between the
  // two.
  Pref<int> MainLevelFailCount{this, "maxlevel_failedcount"};
  Pref<int> InfiniteLevelFailCount{this, "infiniteLevelFailCount"};
  // The same pair for coins spent on extra moves, reached through
  // User::MaxLevelAdd5stepsCoinNum().
  Pref<int> MainLevelAdd5stepsCoinNum{this, "maxLevelAdd5stepsCoinNum"};
  Pref<int> InfiniteLevelAdd5stepsCoinNum{this, "infiniteLevelAdd5stepsCoinNum"};
  // Again one for each kind of level; User::IsMaxLevelSuccessInterrupt() gives access to the right
  // one.
  Pref<bool> IsMainLevelSuccessInterrupt{this, "ismaxlevelSuccessInterrupt"};
  Pref<bool> IsInfiniteLevelSuccessInterrupt{this, "isinfinitelevelSuccessInterrupt"};
  // Read by no feature any more; players have it.
  Pref<int> NewPlayerAdd5Signal{this, "newPlayer_FreeAdd5Signal"};
  Pref<int> CurrentVersionMaxLevel{this, "CurrentVersionMaxLevel"};
  Pref<int> AchieveMaxLevelCount{this, "AchieveLevelCount"};

  // --- five extra moves offer ---
  PrefOnce Add5stepsFirstWatchedSuccess{this, "Add5stepsFirstWatchedSuccess"};
  Pref<int> Add5stepsFirstShow{this, "Add5stepsFirstShow"};
  // The next four are read by no feature any more; players have them.
  Pref<int> Add5StepsUIShowTimes25{this, "Add5stepsUIShowTimes_25"};
  Pref<int> Add5StepsADClickTimes25{this, "Add5stepsADClickTimes_25"};
  Pref<int> Add5StepsUIShowTimes50{this, "Add5stepsUIShowTimes_50"};
  Pref<int> Add5StepsADClickTimes50{this, "Add5stepsADClickTimes_50"};

  // --- sign-in, streaks and small rewards ---
  Pref<int> StreakRewardCurState{this, "StreakRewardCurState"};
  Pref<int> StreakRewardLastActiveId{this, "StreakRewardLastActiveId"};
  Pref<int> StreakRewardShowSignal{this, "StreakRewardShowSignal"};

  // --- ultimate levels and mini games ---
  Pref<int> CurrentUltimateLevel{this, "CurrentUltimateLevel", 1};
  // Read by no feature any more; players have it.
  Pref<int> UltimateContinuousLevel{this, "UltimateContinuousLevel"};
  // Both poster indexes start at 1, not 0, as do the season's poster configurations below.
  Pref<int> UltimatePosterIndex{this, "UltimatePosterIndex", 1};
  Pref<int> UltimatePosterNextIndex{this, "UltimatePosterNextIndex", 1};

  // --- season pass ---
  Pref<std::string> SeasonActivityCloseDate{this, "SeasonActivityCloseDate"};
  Pref<int> SeasonActivityOldRewardLevel{this, "SeasonActivityOldRewardLevel"};
  Pref<int> SeasonActivityRewardLevel{this, "SeasonActivityRewardLevel"};
  Pref<int> SeasonActivityIntegralCount{this, "SeasonActivityIntegralCount"};
  Pref<int> SeasonActivityTabSeasonRewardLastPoint{this, "SeasonActivityTabSeasonRewardLastPoint"};
  PrefBits SeasonActivityRewardClaimState{this, "SeasonActivityRewardClaimState", 4};
  // The golden and the Svip pass are two independent values with a function each, so assigning one
  // doesn't change the other here.
  Pref<bool> SeasonActivityGoldenState{this, "SeasonActivityGoldenState", false,
                                       &SeasonActivityGoldenStateWritten};
  Pref<bool> SeasonActivitySvipState{this, "SeasonActivitySvipState", false, &SeasonActivitySvipStateWritten};
  Pref<int> SeasonGuideStep{this, "SeasonGuideStep"};
  Pref<int> SeasonPosterRewardsConfigID{this, "SeasonPosterRewardsConfigID", 1};
  Pref<int> SeasonPosterFinalRewardsConfigID{this, "SeasonPosterFinalRewardsConfigID", 1};
  Pref<bool> SeasonSvipPassSwitchCache{this, "SeasonSvipPassSwitchCache"};
  // Begins at -1, which no count of seasons can be, so the cached switch above can be told from
  // one that was stored in season 0.
  Pref<int> SeasonSvipPassSwitchCacheSeasonCount{this, "SeasonSvipPassSwitchCacheSeasonCount", -1};
  Pref<bool> SeasonSvipPassUseLegacyVipBankLimit{this, "SeasonSvipPassUseLegacyVipBankLimit"};
  Pref<int> SeasonBonusBankCurrentSavedCoins{this, "SeasonBonusBankCurrentSavedCoins"};
  Pref<int> SeasonBonusBankOldSavedCoins{this, "SeasonBonusBankOldSavedCoins"};
  Pref<bool> SeasonCommonRewardSettleOver{this, "SeasonCommonRewardSettleOver"};
  Pref<bool> SeasonGrandPrizeSettleOver{this, "SeasonGrandPrizeSettleOver"};

  // --- pop-ups and offers ---
  Pref<int> Day_n{this, "Day_n", 1};
  // User::GetCurrentUserTypeStr reads this: false gives "normal", true gives "purchase". ResetData
  // doesn't keep it, so the player counts as "normal" again after a reset.
  PrefLatch IsPurchaseGood{this, "IsPurchaseGood", false, &IsPurchaseGoodWritten};

  // --- advert statistics and revenue ---
  Pref<int> RewardADTotalShowCount{this, "RewardADCompleteCount"};
  // The key speaks of completed adverts, the member of shown ones. The count for rewarded adverts
  // above has the same difference.
  Pref<int> InterstitialADTotalShowCount{this, "InterstitialADCompleteCount"};
  // A counter apart from RewardADTotalShowCount, with its own key. It goes with the sum below: 4
  // shows and 0.02 in all make a mean of 0.005, which would be wrong with the other count.
  Pref<int> RewardADRevenueTotalShowCount{this, "UserRewardADRevenueShowCount"};
  // A float holds about seven digits, so tiny amounts added to a very large sum get rounded away.
  Pref<float> RewardADRevenueTotalAccumulateRevenue{this, "UserRewardADRevenueAccumulateRevenue"};
  Pref<int> InterstitialADRevenueTotalShowCount{this, "UserInterstitialAdRevenueShowCount"};
  Pref<float> InterstitialADRevenueTotalAccumulateRevenue{this, "UserInterstitialAdRevenueAccumulateRevenue"};
  Pref<float> BannerADRevenueTotalAccumulateRevenue{this, "UserBannerAdRevenueAccumulateRevenue"};
  PrefBits ADRevenue_DailyRecordSwitch{this, "AdRevenue_dailyRecordSwitch"};
  // A sum for one day. It isn't among the columns that OnNewDayResetData clears.
  Pref<float> ADRevenue_DailyTotalRevenue{this, "AdRevenue_dailyTotalRevenue"};
  // This and the next four are separate sums under separate keys, so setting one back leaves the
  // others as they are.
  Pref<float> ADRevenueAccumulateRevenue{this, "AdRevenue_100TimesTotalRevenue"};
  Pref<float> ADRevenueAccumulateRevenue_002{this, "AdRevenue_100TimesTotalRevenue_002"};
  Pref<float> ADRevenueAccumulateRevenue_003{this, "AdRevenue_100TimesTotalRevenue_003"};
  Pref<float> ADRevenueAccumulateRevenue_004{this, "AdRevenue_100TimesTotalRevenue_004"};
  Pref<float> ADRevenueAccumulateRevenue_005{this, "AdRevenue_100TimesTotalRevenue_005"};
  // Kept by ResetData although it stands among the statistics, which otherwise start again.
  Pref<int> RewardVideoFirstCPM{this, "adRewardVideo_FirstCPM"};
  // The positions are those of User::HighQualityUserSwitchEnum: level_100_complete is 0,
  // login_15days is 12. New events belong just before "all" there; one put in the middle would
  // shift the later ones onto bits already stored for other events. Positions 5 to 11 are those of
  // a single day and may be reported again on the next.
  PrefBits HighQualityUserEventSwitchs{this, "HighQualityUserEventSwitch"};
  PrefBits UserReachLevelLimitTimeSwitch{this, "UserReachLevelLimitTimeSwitch"};

  // --- booster balance reminders ---
  PrefBits PreBoostisLimitedSignal{this, "PreBoost_isLimitedSignal"};
  // Stored as "BoosterLimitCount", without the "Balance" of the member's name.
  PrefList<int> BoosterBalanceLimitCountLst{this, "BoosterLimitCount"};

  // --- rating prompt ---
  Pref<int> UserPraisePopDay{this, "UserPraisePopDay"};  // read by no feature any more; players have it
  Pref<int> UserPraisePopNatualDay{this, "UserPraisePopNatualDay"};
  Pref<int> FiveStartShowTime{this, "FiveStartShowTime"};
  // User::IsNeedPraise compares this with 1: at 0 the prompt is still wanted, from 1 on it isn't.
  Pref<int> PraisePopAppearCount{this, "PraisePopAppearCount"};
  // The next two are read by no feature any more; players have them.
  Pref<int> PraisePopWinCountOneDay{this, "PraisePopWinCountOneDay"};
  // The key is spelled "Steak", the member "Streak". Correcting the key would cut players off from
  // the number they have.
  Pref<int> PraisePopWinningStreakCount{this, "PraisePopWinningSteakCount"};
  // The matching moment, PraisePopAppearIntervalTime, is in UserBaseDB, where times are kept in
  // rows.
  Pref<int> PraisePopAppearIntervalLevel{this, "PraisePopAppearIntervalLevel"};

  // --- read by no feature any more; players have them ---
  PrefList<int> BoosterGuide{this, "BoosterGuide"};
  // From here on the members hold keys in place. Their names and types record what players have
  // stored, so a key shouldn't be taken for something new: it would begin with an old number and
  // not with its default.
  Pref<bool> IsNewLevelReward{this, "IsNewLevelReward"};
  Pref<int> SeasonActivityOldIntegralCount{this, "SeasonActivityOldIntegralCount"};
  Pref<float> SeasonActivityTabSeasonRewardAddPercent{this, "SeasonActivityTabSeasonRewardAddPercent"};
  Pref<int> SeasonPosterNextRewardsConfigID{this, "SeasonPosterNextRewardsConfigID", 1};
  Pref<int> SeasonPosterNextFinalRewardsConfigID{this, "SeasonPosterNextFinalRewardsConfigID", 1};
  Pref<bool> SeasonSvipPassLastRemoteSwitch{this, "SeasonSvipPassLastRemoteSwitch"};
  Pref<bool> SeasonSvipPassSwitchCacheInited{this, "SeasonSvipPassSwitchCacheInited"};
  Pref<int> BannerADRevenueTotalShowCount{this, "UserBannerAdRevenueShowCount"};
  Pref<int> PraisePopIsFiveWinningStreak{this, "PraisePopIsFiveWinningStreak"};
  Pref<int> PraisePopIsActivitySeventDay{this, "PraisePopIsActivitySeventDay"};
  Pref<int> SerialLogDays{this, "SerialLogDays"};
  Pref<std::string> Name{this, "Name", "test"};
  // Resembles ChangeFacebookIOSAppIDState above, which is in use and survives a reset.
  Pref<int> ChangeFacebookAppIDState{this, "ChangeFacebookAppIDState"};
  Pref<int> OpenReloginUINextTime{this, "OpenReloginUINextTime"};
  Pref<int> OpenGMLanguageControl{this, "OpenGMLanguageControl"};
  PrefOnce InsideBoostTipIsFirst{this, "InsideBoostTipIsFirst"};
  PrefLatch IsShowNewBoosterTips{this, "IsShowNewBoosterTips"};
  Pref<int> BoosterDetectiveCheckState{this, "BoosterDetectiveCheckState"};
  Pref<int> DailyFirstLevelPass_IsFirst{this, "DailyFirstLevelPass_IsFirst", 1};
  Pref<int> DailyFirstLevelPass_IsSecondDay{this, "DailyFirstLevelPass_IsSecondDay", -1};
  Pref<int> CurAllStar{this, "CurAllStar", -1};
  PrefList<int> BeatLevelCheckedLst{this, "BeatLevelCheckedLst"};
  Pref<int> NormalProbabilityLevelCount{this, "GameCompleteNormalLevelCount", -1};
  PrefOnce Add5stepsFirstWatchadClick{this, "Add5stepsFirstWatchadClick"};
  Pref<int> AccumulateSignDays{this, "AccumulateDailySign"};
  Pref<int> AccumulateSignTimer{this, "AccumulateSignTimer"};
  Pref<int> SignInData{this, "SignInData"};
  Pref<int> TotalSignInCount{this, "TotalSignInCount"};
  Pref<int> StreakRewardStreakLevel{this, "StreakRewardStreakLevel"};
  Pref<int> NewPlayerRewardId{this, "NewPlayerRewardId"};
  Pref<int> LevelBeatsCardLotteryRemainTimes{this, "LevelBeatsCardLottery_RemainTimes"};
  Pref<int> LevelBeatsCardLotteryLastRecord{this, "LevelBeatsCardLottery_LastRecordLevel", -1};
  Pref<int> LevelBeatsCardLotteryNextRecord{this, "LevelBeatsCardLottery_NextRecordLevel", -1};
  Pref<int> HomepageSurpriseNextPopLevel{this, "HomepageSurpriseReward_NextPopLevel", -1};
  Pref<int> HomepageSurpriseTodayOpenTimes{this, "HomepageSurpriseReward_TodayPopTimes"};
  PrefList<int> MapUnitRewardLst{this, "MapUnitRewardCheckLst"};
  Pref<int> LastTimeRankingNum{this, "LastTimeRankingNum", -1};
  Pref<bool> IsRewardStatus{this, "IsRewardStatus"};
  Pref<bool> UltimateIsGuide{this, "UltimateIsGuide"};
  Pref<int> MiniGamesEmojiMatchMaxLevel{this, "MiniGames_EmojiMatch_MaxLevel", 1};
  Pref<int> MiniGamesBrainOutMaxLevel{this, "MiniGames_BrainOut_MaxLevel", 1};
  Pref<int> MiniGamesBrainOutTipsOpen{this, "MiniGames_BrainOut_TipsOpen"};
  Pref<int> HolidayEnergyCount{this, "HolidayEnergyCount"};
  Pref<std::string> CurrentHolidayName{this, "CurrentHolidayName"};
  Pref<int64_t> CookieMarketDay{this, "s_CookieMarketDay"};
  // The key, "SeasonActivityCompleteState", shares nothing with the member's name; search by the
  // key to find the stored value.
  Pref<bool> SettlementOver{this, "SeasonActivityCompleteState"};
  PrefBits SeasonActivityDoubleTrigger{this, "SeasonActivityDoubleTrigger", 8};
  Pref<float> SeasonActivityDoubleRemainTime{this, "SeasonActivityDoubleRemainTime"};
  Pref<float> SeasonActivityDoubleCDRemain{this, "SeasonActivityDoubleCDRemainTime"};
  Pref<int> SeasonActivityDoubleHintPoped{this, "SeasonActivityDoubleHintPopFlag"};
  // Here the member has the odd spelling and the key the regular one.
  Pref<int> SeasonAcitivityDoubleState{this, "SeasonActivityDoubleState"};
  Pref<int> SeasonActivityState{this, "SeasonActivityState"};
  Pref<int> SeasonActivityINFRewardAccessTime{this, "SeasonActivityINFRewardAccessTime"};
  Pref<int> SeasonActivityINFGoldenRewardAccessTime{this, "SeasonActivityINFGoldenRewardAccessTime"};
  Pref<int> SeasonActivityFinalRewardIDFree{this, "SeasonActivityFinalRewardIDFree", -1};
  Pref<int> SeasonActivityFinalRewardIDGold{this, "SeasonActivityFinalRewardIDGold", -1};
  Pref<bool> SeasonAddFivePagePurchaseHasCallBack{this, "SeasonAddFivePagePurchasedHasCallBack"};
  Pref<int> SeasonDataMigrationVersion{this, "SeasonDataMigrationVersion", -1};
  PrefBits IsPopArray{this, "IsPopArray", 5};
  PrefBits IsTodayPopArray{this, "IsTodayPopArray", 5};
  Pref<int> IceBreakSoldOut{this, "IceBreakGiftSoldOut"};
  Pref<float> IceBreakEndTime{this, "IceBreakEndTime"};
  Pref<int> InterstitialAdShowAfterTimes{this, "InterstitialAdShowAfterTimes"};
  Pref<int> HomePageADRewardCheckCount{this, "HomePageADRewardCheckCount", -99};
  Pref<int> WeekCountSince1970{this, "s_weekCountSince1970"};
  Pref<int> IvtTriggerCount{this, "IvtTriggerCount"};
  Pref<int> BoosterBalanceTotalRemindCount{this, "BoosterBalanceTotalRemindCount"};
  PrefBits BoosterBalanceReminderSwitch{this, "BoosterBalanceReminderSwitch"};
  Pref<int> PraisePopIsBoosterTaskComplete{this, "PraisePopIsBoosterTaskComplete"};
  // Member and key have their words in a different order, so one can't be derived from the other.
  Pref<int> PraisePopIsThreeLevelAccect{this, "PraisePopIsAccectThreeLevel"};
  Pref<int> PraisePopBoosterTaskESIsComplete{this, "PraisePopBoosterTaskESIsComplete"};
  Pref<bool> IsIOSPraiseShouldPop{this, "IsIOSPraiseShouldPop"};
  Pref<bool> IsIOSPraiseHasChecked{this, "IsIOSPraiseHasChecked"};

 private:  // what follows from a new value; see UserWritten.cpp
  // Static, because the members above take them as plain function pointers; they have no object of
  // their own and must fetch the player themselves. They can be named above their declaration,
  // since initializers of members see the whole class. Both values are passed so that the change
  // can be worked out: from 2 lives to 5 is a gain of 3.
  static void LivesWritten(const int& before, const int& now);
  static void GemsWritten(const int& before, const int& now);
  static void UnlimitedLifeTimeWritten(const int& before, const int& now);
  // For the switches, the two values tell a purchase from a reset: false then true means it was
  // just turned on, true then false that it was taken back.
  static void SeasonActivityGoldenStateWritten(const bool& before, const bool& now);
  static void SeasonActivitySvipStateWritten(const bool& before, const bool& now);
  static void IsPurchaseGoodWritten(const bool& before, const bool& now);
};

}  // namespace player
