#pragma once
// The chambers of the digging, and the stone animals that lie in them.
#include "config/Table.h"

namespace events {

struct TempleDiggingMapTableData {
  static constexpr bool CountedLists = true;
  int ID = 0;
  int Stage = 0;                  // from 1 on
  int Size = 0;                   // cells along each side
  int ConfigID = 0;               // the set of chambers that it belongs to; each run has one
  int RewardID = 0;               // in the chamber's box
  std::string TreasureSkin;       // how the box looks; empty: its prizes are shown instead
  std::vector<int> TreasureList;  // what lies there, in the order of the gate's hollows
  std::string PrefabName;         // the template of these hollows
  FIELDS(ID, Stage, Size, ConfigID, RewardID, TreasureSkin, TreasureList, PrefabName)
};

class TempleDiggingMapTable : public config::Table<TempleDiggingMapTableData, nullptr> {
 public:
  const TempleDiggingMapTableData* GetTempleDiggingMapCfgByStage(int stage, int configId) const;
  std::vector<const TempleDiggingMapTableData*> GetTreasureCfgLst(int configId) const;
};

struct TempleDiggingTreasureTableData {
  int ID = 0;
  int Width = 0, Height = 0;  // cells, as it stands upright
  std::string SpriteName;
  int Orientation = 0;  // TempleDiggingTreasureDir: how it lies
  FIELDS(ID, Width, Height, SpriteName, Orientation)
};
using TempleDiggingTreasureTable = config::Table<TempleDiggingTreasureTableData>;

// Chambers that no game can be made of: what lies there doesn't fit, or isn't known. A line for each.
std::vector<std::string> FindDiggingMistakes();

}  // namespace events

namespace config::GameTable {
inline events::TempleDiggingMapTable TempleDiggingMapTableAsset;
inline events::TempleDiggingTreasureTable TempleDiggingTreasureTableAsset;
}  // namespace config::GameTable
