#pragma once
// A level in its midst, as it is kept between two starts of the game. Played on, it is the same game:
//
//   const RecordLevelData record = level.Record();     // while the board rests
//   level.PrepareGame(record);                         // after SetLevel, in place of a new try
#include <map>

#include "board/map/BoardRecord.h"
#include "board/map/LevelContext.h"
#include "boosters/buffs/BuffSystemManager.h"
#include "boosters/placement/ChosenBoosters.h"
#include "events/championsclash/ChampionsClashLevelScore.h"
#include "level/difficulty/LevelSteering.h"

namespace level {

struct LevelRecordTargetData {
  int type = 0, count = 0;  // the block, and how many are still to be collected
  int TotalCount = 0;       // at the start
  FIELDS(type, count, TotalCount)
};

struct RecordLevelData {
  int LevelId = -1;
  int64_t LevelWriteTimes = -1;  // with the size it tells whether the level is still the same one
  int LevelByteCount = -1;

  bool HasBegun = true;  // its board has settled; else all that comes before the first move is due
  bool ExtraMoveShouldShow = false;              // the offer of more moves is open, before it
  std::string GameStartExtraMovesType = "none";  // how they were paid
  int UnlockMapIndex = 0;                        // which of its boards
  int CurrentLevelLimit = 0;                     // moves left
  int AwardMoves = 0, ProtectExtraSteps = 0, PendingPreGameSteps = 0;
  int AddFiveTimes = 0;  // how often more moves were taken
  std::vector<LevelRecordTargetData> TargetDataList;
  float TotalTargetCount = 0;
  float GameCompletionRate = 0;  // in percent
  int CollectCoin = 0, CurLevelShuffleTime = 0;
  bool SelectBoostIsSend = false;  // boosters chosen before the level have been placed
  boosters::ChosenBoosters Boosters;
  std::map<int, int> BoosterUses;  // by ItemType
  // With what it has begun, though that may be over by now.
  boosters::BuffsOfLevel Buffs;
  board::LevelContext::SuperCardBuffs SuperCards;
  bool HasSuperLollipop = false;
  std::vector<int> EmotionHintCounts;
  int BreakPureCollectCount = 0;  // red pieces
  int LevelShowRocketCount = 0;   // kites
  int TennisDuelCurrentLevelScore = 0;
  events::ChampionsClashLevelScore ChampionsClash;
  float UltimateEnergyCount = 0;          // that the figure above the board has gathered
  std::map<int, int> MissionCounts;       // by MissionType: what counts once the level is won
  int SeedTargetBlockColorListIndex = 0;  // in the course that the level comes with

  std::vector<LevelPlan> Plan;  // one, or none
  SteeringMemory Steering;

  board::BoardRecord Board;
  int RandomSeed = 0;
  std::vector<int> RandomState;  // of the generator, so that the same pieces drop in

  FIELDS(LevelId, LevelWriteTimes, LevelByteCount, HasBegun, ExtraMoveShouldShow, GameStartExtraMovesType,
         UnlockMapIndex, CurrentLevelLimit, AwardMoves, ProtectExtraSteps, PendingPreGameSteps, AddFiveTimes,
         TargetDataList, TotalTargetCount, GameCompletionRate, CollectCoin, CurLevelShuffleTime,
         SelectBoostIsSend, Boosters, BoosterUses, Buffs, SuperCards, HasSuperLollipop, EmotionHintCounts,
         BreakPureCollectCount, LevelShowRocketCount, TennisDuelCurrentLevelScore, ChampionsClash,
         UltimateEnergyCount, MissionCounts, SeedTargetBlockColorListIndex, Plan, Steering, Board, RandomSeed,
         RandomState)
};

}  // namespace level
