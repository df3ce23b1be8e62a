#pragma once
// The kinds of cups, and the gifts that their points bring.
#include "config/Table.h"

namespace activities {

enum class AchievementType {
  Undefined,
  AbyssalGemQuest,
  OneShot,
  TennisDuel,
  OceanTreasure,  // has no cup
  TouchdownBattle,
  ChampionsLeague,
  PropellerChase,
  WaterRace,
  ChampionsClash
};

struct AchievementTableData {
  int ID = 0;              // AchievementType
  std::string Name;        // of its count, on the server and in the settings: "tennis_duel"
  std::string ReportName;  // in reports: "1V1"
  int NameId = 0;          // a text: what its event is called
  int ActivityID = 0;      // that event; 0: one without times
  FIELDS(ID, Name, ReportName, NameId, ActivityID)
};

// In the order of their points.
struct AchievementPointRewardTableData {
  int StageId = 0;
  int NeedPoint = 0;
  int RewardId = 0;               // a bundle of the reward table
  bool IsFrameReward = false;     // in its place the frame of this run
  bool IsFinalCandidate = false;  // a large one: given as soon as it is reached, and then shown at once
  FIELDS(StageId, NeedPoint, RewardId, IsFrameReward, IsFinalCandidate)
};

using AchievementTable = config::Table<AchievementTableData>;
using AchievementPointRewardTable =
    config::Table<AchievementPointRewardTableData, &AchievementPointRewardTableData::StageId>;

}  // namespace activities

namespace config::GameTable {
inline activities::AchievementTable AchievementTableAsset;
inline activities::AchievementPointRewardTable AchievementPointRewardTableAsset;
}  // namespace config::GameTable
