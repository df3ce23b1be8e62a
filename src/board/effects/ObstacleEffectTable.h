#pragma once
// Other looks of obstacles and effects, tried out with a share of the players: { "ID": 1, "EffectName": "LineEffect",
// "EffectNameList": ["LineEffectSparks"] } shows them the second template, sprite or clip in place of the first.
#include <string>
#include <vector>

#include "config/Table.h"

namespace board {

struct ObstacleEffectTableData {
  int ID = 0;
  std::string EffectName;
  std::vector<std::string> EffectNameList;  // the first one counts
  FIELDS(ID, EffectName, EffectNameList)
};

void RefreshEffectAbTestType();  // before home or a first level: no look changes within one

}  // namespace board

namespace config::GameTable {
inline Table<board::ObstacleEffectTableData> ObstacleEffectTableAsset;
}
