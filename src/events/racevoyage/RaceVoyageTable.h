#pragma once
// The stages of the race voyage: how many levels in a row lead to the line, and how fast rivals sail. A row has one
// configuration for each that remote settings may name.
#include "config/Table.h"

namespace events {

struct RaceVoyageConfigData {
  int ConfigLevel = 5;           // levels in a row that win
  int TimeL = 240, TimeR = 480;  // seconds that a rival takes for a level, below TimeR
  int LevelL = 14, LevelR = 24;  // levels until it is there, below LevelR
  int LevelLMin = 0, LevelRMin = 0, LevelLMax = 0, LevelRMax = 0;  // of earlier versions
  FIELDS(ConfigLevel, TimeL, TimeR, LevelL, LevelR, LevelLMin, LevelRMin, LevelLMax, LevelRMax)
};

struct RaceVoyageTableData {
  static constexpr bool CountedLists = true;
  int StageID = 0;  // 1 to 3
  int RewardId = 0;
  std::vector<RaceVoyageConfigData> ConfigList;
  FIELDS(StageID, RewardId, ConfigList)
};
using RaceVoyageTable = config::Table<RaceVoyageTableData, &RaceVoyageTableData::StageID>;

std::vector<std::string> FindRaceVoyageMistakes();

}  // namespace events

namespace config::GameTable {
inline events::RaceVoyageTable RaceVoyageTableAsset;
}
