/*
 * Gives debug lines their subject and the filter its setting in one type, so that both can be
 * compared directly. It only defines the values and applies no filter itself. Being a NAMED_ENUM,
 * its list of names also matters as text, not just as constants.
 */
#pragma once
// What a debug line is about, and the filter that lets lines through: `all`, `none`, or one of the others
// alone.
#include "core/NamedEnum.h"

namespace core {

// No entry has a number of its own, so each is one more than the entry before it: none is 0, all
// 1, log 2, warning 3, error 4, mistrel 5. A name put in the middle moves the numbers of those
// behind it, while one added after KnockBall moves none. FindEnumValue compares names exactly,
// upper and lower case included, so even a change of spelling here changes which text is
// recognised.
NAMED_ENUM(LogLevel, int32_t, none, all, log, warning, error, mistrel, hotfix, loading, replay,
           seasonactivity, login, fbanalytic, highQualityUserEvent, bossLevel, ad, PraisePop, levelcontest,
           BreakThrough, AUTO_POP_SYSTEM, ACTIVITY_MANAGER_FRAME_INFO, UI_POP_QUEUE, GAME_ENTRY_INFO,
           SavingPot, iOSBottomAdapte, ShopOptimize, ActivityGiftBag, AppleStorePraise, WaterRace,
           PurchaseTest, IconOptimizeDebug, DelayReward, GiftBag, PurchasePop, IconSeasonTag, IconSavingPot,
           EverlastingTreasure, TestTopSafeArea, CakeAndMissile, StartAtZoneForPeriodActivity,
           PurchaseOptimize, IconCyclePack, SeasonPack, SeasonRewardPopup, AddFiveGiftBag, FestivalPack,
           IAPUpload, GameCompletionrate, RemoveADsPack, CoinGainDebug, AppTime, Infinite, LevelPrediction,
           Ultimate, IconDynamicAutoChange, Team, MiniBuild, UserPurchaseType, ServerLeaderboard, Activity,
           TeamUnionList, EverlastingTreasureNewPlan, RestrictPoPWindow, TeamGve, BeginnerPackSystem,
           LayeredOfClearanceAbility, UserPurchaseTag, NewBuffSystem, Vibrate, AbyssalGemQuest, RaceVoyage,
           BaseBlockerCollect, Compensation, Minigame, BingoActivity, MineTreasue, PreGameBoost, TennisDuel,
           OneShot, Monopoly, LoveRenovation, RatingPopup, SuperColor, RichText, Audio, Profiler, TeamGVG,
           AppFlyer, MergeActivity, BlockActivity, CollectCards, CommonTips, MergeRushActivity,
           PropellerChase, AchievementActivity, MissionControlActivity, OnePlusNGift, ActivityBuff, CoinBuff,
           ActivitySuperPropeller, ActivitySuperCardBuff, GameCenter, TempleDigging, WeeklyContest,
           TurntableGift, Merge3Activity, Merge5Activity, AbyssalStreak, DragonNest, PityGame, MissionPursuit,
           RewardBackGift, MergePass, RobotAvatar, ObstacleInfoGuide, FogExploration, Cogvane, ChampionsClash,
           BubbleGift, FestivalSkin, Streak, OneHitWin, Milestone, FeaturePreview, Pinata, PermissionGuide,
           Jackpot, BoostTip, Merge4Activity, BraveRush, GemDash, MergeBoost, DoubleBoost, SorvaneAscent,
           KnockBall)

}  // namespace core
