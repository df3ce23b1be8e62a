/*
 * Ties each moment to its table row by a number that is mostly not written out. An enumerator
 * without one takes the number before it plus one, so a name put in or taken out in the middle
 * shifts the names after it, up to the next written number, onto other rows. New moments therefore
 * belong at the end, and the successor of a removed one needs its number written down.
 * VibrateManager takes these values when it starts or stops a vibration, and keeps one in each
 * point that waits or repeats.
 */
#pragma once
// The moments of the game that can be felt. VibrateTable has a row for each, under its number.

namespace app {

// clang-format off
enum class VibrateScene {
  // Counting starts at 1, so 0, which a value-initialised VibrateScene holds, names no moment.
  // From here the numbers run without a gap to TreasurePassNewLevel, 104.
  Click = 1, WaterRaceYachtMove, FlyDogBallBreak, CottonCandyMake, MiniBuildBuild, MiniBuildChange,
  FlyItemArrive, IconOneArrive, UltimateShake, UltimateStrike, FssSwitch, BaseCrush, GameHammerMalletStrike,
  GameTNTShake, GameTNTStrike, GameSquareTrigger, GameSquareStrike, GameShuffle, EffectSquareTrigger,
  EffectSquareStrike, EffectLine, EffectAreaStrike, EffectSameColorChange, EffectSameColorStrike,
  EffectLineAndLine, EffectLineAndArea, EffectLineAndAreaBreak, EffectAreaAndArea, EffectAreaAndAreaBreak,
  EffectSameColorAndSameColor, EffectSameColorAndSameColorBreak, BlockerCreamMachinePop, BlockerCreamDown,
  BlockerTNTMonsterShake, BlockerTNTMonsterBreak, BlockerJellyfishSelect, BlockerJellyfishDestroy,
  BreakThroughBannerReward, BreakThroughBannerCollect, BreakThroughBannerRewardAppear, AbyssalGemHeadShow,
  AbyssalGemJump, AbyssalGemShake, CoinGetDown, LifeGetDown, DiamondGetDown, MiniBuildExpGetDown,
  MiniBuildExpGetDownNew, MiniBuildConsumeDiamond, LuckyDrawDown, BeforeLevelSubstitute, InLevelBlockerDown,
  AfterLevelSubstitute, BlockerCurtainOpen, BlockerCurtainDown, BlockerBoxingGloveOpen,
  BlockerBoxingGloveDown, TennisDuelStart, SignalVibrateLevel1, SignalVibrateLevel2, SignalVibrateLevel3,
  MergeRushContinousVibrate, FogExplorationObstacleDestroyed, FogExplorationBubbleClick,
  FogExplorationHandClick, FogExplorationRewardCollectItemClick, FogExplorationCoinCollectFinished,
  FogExplorationEnergyCollectFinished, FogExplorationWaypointShow, FogExplorationDialogue,
  FogExplorationChestUnlock, FogExplorationStoneGateRise, FogExplorationDynamiteExplode,
  FogExplorationWoodBridgeRepair, FogExplorationStatueDescend, FogExplorationCannonRepair,
  FogExplorationStoneGateBlast, FogExplorationStatueDescend2, FogExplorationPearlGateOpen,
  FogExplorationBadgeChestOpen, FogExplorationShipRise, CardPackFlipOut, PropellerChaseSplit,
  PropellerChaseSplitDone, TennisDuelSelected, TennisDuelWin, TennisDuelPK, OneShotProgress,
  OneShotNewCollect, CommonScrollViewRankUp, OneShotGearJump, BingoTiledFlipping, BingoTiledFlipOut,
  BingoLineMatch, BingoRewardBoxOpen, WaterRaceFinish, WaterRaceIslandJump, RaceVoyageBoatMove,
  RaceVoyageFinish, StreakCoinRise, TempleDiggingHit, TempleDiggingGateOpen, TreasurePassProgress,
  // The written 107 leaves 105 and 106 without a name. Without it SavingPotBreak would become 105,
  // and the names up to BlockerRibbon would land two rows too early.
  TreasurePassNewLevel, SavingPotBreak = 107, ChampionsClashAvatarJump, ChampionsClashScoreArrive,
  ChampionsClashDefeat, ChampionsClashNewOpponent, ChampionsClashFinalReward, MissionSeekProgress,
  MissionSeekNewLevel, MissionSeekBoxOpen, JackpotCoinDrop, JackpotSettle, JackpotNewLevel, BlockerSelected,
  BlockerReplaced, BlockerCrushed, BlockerSawmill, BlockerSawmillLast, BlockerPenguin, BlockerBeeHive,
  // BlockerRibbon comes to 127, so 128 has no name and the count goes on from 129.
  BlockerVendingMachine, BlockerRibbon, BlockerRomanPillar = 129, BlockerRomanPillarLast, BlockerUFOLast,
  BlockerSlotRoll, BlockerSlotCharge, BlockerFurnace, BlockerEnergyBallCharge, BlockerEnergyBallExplode,
  BlockerGemPillar, BlockerGemPillarLast, BlockerVine, BlockerElectricRing, BlockerBat, BlockerSacredStone,
  BlockerFlameJetCharge, BlockerFlameJetBurn, BlockerIceBallMachine, BlockerWallTntCharge, BlockerMammoth,
  BlockerMortarFire, BlockerMortarLand, BlockerBlindsCharge, BlockerBlindsBreak, BlockerSpringGuard,
  JackpotProgress, CommonScrollViewRankDown, WallTNTExplode, BuffRewardActivate, SuperColorFinished, DiscoPop,
  // KnockBallBlockDrop comes to 161, so a name added after it gets 162.
  DragonNestBossHit, KnockBallCannonFire, KnockBallBlockDrop
};
// clang-format on

}  // namespace app
