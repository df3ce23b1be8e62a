/*
 * Gives the icons of the home page fixed numbers, and names that can be read while the game runs.
 */
#pragma once
// The kinds of event icons on the home page.
#include "core/NamedEnum.h"

namespace home {

// The numbers are written out, so a new kind can stand anywhere without shifting the others; it
// needs a number not yet taken. Zero is no kind, though a HomepageIconInfo that has not been
// filled holds it; enAbandoned marks a CollectIconHelper without an icon. The names matter as
// well: the reports in Register.cpp are built from them, so renaming a kind changes what is
// reported.
NAMED_ENUM(enIconType, int32_t, enAbandoned = -1, enSavingPot = 2, enSeason = 3, enWaterRace = 5,
           enFrontIceBreak = 8, enIceBreak = 9, enEverlastingTreasure = 10, enDoubleGiftBags = 11,
           enAccumulateActivity = 14, enRemoveAdsPack = 15, enFlyDog = 16, enTeamGve = 17,
           enAbyssalGemQuest = 21, enRaceVoyage = 22, enTeamPack = 23, enBingoActivity = 25,
           enTennisDuel = 27, enOneShot = 29, enFreeReward = 31, enCoinBonanza = 34, enTeamGvgNew = 36,
           enMergeRushActivity = 40, enPropellerChase = 41, enMissionControlActivity = 42,
           enNewFriendGift = 43, enNewFriendGift199 = 44, enNewFriendGift099 = 45, enTempleDigging = 46,
           enTurntableGift = 47, enWeekPackage = 49, enMerge3Activity = 50, enDragonNest = 51,
           enMissionPursuit = 52, enChampionsClash = 53, enFogExploration = 55, enStoryMiniGame = 56,
           enMilestone = 57, enMerge2Locked = 58, enMerge3Locked = 59, enWaterRaceLocked = 60,
           enRaceVoyageLocked = 61, enPinata = 62, enNewChainGift = 63, enJackpot = 64, enGemDash = 65,
           enMerge5Activity = 66, enMerge5Locked = 67, enMerge4Activity = 68, enMerge4Locked = 69,
           enFourDayGift = 70, enBraveRush = 71, enKnockBall = 72, enRestoreProgress = 73,
           // What else is first met after a level, and can be seen at home, too.
           enStreak = 101, enUltimate = 102, enSuperCards = 103)

}  // namespace home
