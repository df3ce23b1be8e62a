#pragma once
// How strong simulated partners are, and how they deal with their tokens. Each kind has a row in both tables; the
// remote setting names the first one by its ID, and may name another:
//
//   const DragonNestRobotConfig config = DragonNestRobotConfig::Of(DragonNestRobotType::Shadow);
//   robot.difficultyCoefficient = config.DrawDifficulty();
#include "config/Table.h"

namespace events {

enum class DragonNestRobotType { Shadow, Tiered };  // lives on the player's spins; goes its own way

struct DragonNestRobotConfigTableData {
  int ID = 0, RobotType = 0;
  int MaxTeamRobots = 3;              // partners of this kind
  int TotalScoreOverflowMin = 51000;  // points for a boss end somewhere between this and the maximum below
  float DifficultyFloatRange = 0;     // no two are equally strong
  FIELDS(ID, RobotType, MaxTeamRobots, TotalScoreOverflowMin, DifficultyFloatRange)
};
using DragonNestRobotConfigTable =
    config::Table<DragonNestRobotConfigTableData, &DragonNestRobotConfigTableData::ID>;

// In minutes; speeds are tokens in a thousand of them, and coefficients thousandths.
struct NewDragonNestRobotConfigTableData {
  int ID = 0, RobotType = 0;
  int TokenReleaseThreshold = 10, TokenReleaseLimit = 200;  // tokens that are spent at once
  int TotalScoreOverflowMax = 55000;
  int FinalPhaseTime = 180;  // before the end, when all are in a hurry
  int IdleTimeLimit = 1440;  // after which the player counts as away

  // --- lives on the player's spins ---
  int ResponseTime = 1, FinalPhaseResponseTime = 2;  // until he spends again...
  int LevelLimit = 0, FinalPhaseLevel = 0;           // ... or when the player has won so many levels
  int AdvanceToken = 50;                             // on credit, soon after he has joined
  int AdvanceTimeMin = 1, AdvanceTimeMax = 10;
  int CreditToken = 50, CreditTokenRandomRange = 10, CreditTriggerMax = 2;  // and while the player is away

  // --- goes its own way ---
  int OnlineSpeed = 600, OfflineSpeed = 75;  // while the player is here, and while he is away
  int TierFinalOnlineSpeed = 1200, TierFinalOfflineSpeed = 150;
  int OfflineDecaySegment1MaxMinutes = 1440, OfflineDecaySegment1Coefficient = 1000;
  int OfflineDecaySegment2MaxMinutes = 2880, OfflineDecaySegment2Coefficient = 500;
  int OfflineDecaySegment3MaxMinutes = 5760, OfflineDecaySegment3Coefficient = 100;
  int TierReleaseInterval = 30, TierFinalResponseTime = 5;
  int TierReleaseTokenLimit = 370, TierReleaseTokenLimitRange = 10;  // in the whole run
  FIELDS(ID, RobotType, TokenReleaseThreshold, TokenReleaseLimit, TotalScoreOverflowMax, FinalPhaseTime,
         IdleTimeLimit, ResponseTime, FinalPhaseResponseTime, LevelLimit, FinalPhaseLevel, AdvanceToken,
         AdvanceTimeMin, AdvanceTimeMax, CreditToken, CreditTokenRandomRange, CreditTriggerMax, OnlineSpeed,
         OfflineSpeed, TierFinalOnlineSpeed, TierFinalOfflineSpeed, OfflineDecaySegment1MaxMinutes,
         OfflineDecaySegment1Coefficient, OfflineDecaySegment2MaxMinutes, OfflineDecaySegment2Coefficient,
         OfflineDecaySegment3MaxMinutes, OfflineDecaySegment3Coefficient, TierReleaseInterval,
         TierFinalResponseTime, TierReleaseTokenLimit, TierReleaseTokenLimitRange)
};
class NewDragonNestRobotConfigTable
    : public config::Table<NewDragonNestRobotConfigTableData, &NewDragonNestRobotConfigTableData::ID> {
 public:
  // The usual one if it has none.
  const NewDragonNestRobotConfigTableData& Of(DragonNestRobotType type) const;
};

struct DragonNestRobotConfig {
  float Difficulty = 1;
  int FirstCount = 0;  // of three partners
  DragonNestRobotConfigTableData TableData;

  static DragonNestRobotConfig Of(DragonNestRobotType type);
  float DrawDifficulty() const;
};

}  // namespace events

namespace config::GameTable {
inline events::DragonNestRobotConfigTable DragonNestRobotConfigTableAsset;
inline events::NewDragonNestRobotConfigTable NewDragonNestRobotConfigTableAsset;
}  // namespace config::GameTable
