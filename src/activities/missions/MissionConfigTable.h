#pragma once
// All missions that may be given.
#include "config/Table.h"

namespace activities {

struct MissionConfigTableData {
  int ID = 0;
  std::string Name;
  int Type = 0;         // MissionType
  int GearID = 0;       // for how busy a player
  std::string Tag;      // "A", "B" or "C": how hard
  std::string Targets;  // "10|20|40": one for each stage
  int TitleID = 0, DescriptionID = 0;
  int GroupId = 0;  // for which event
  FIELDS(ID, Name, Type, GearID, Tag, Targets, TitleID, DescriptionID, GroupId)

  int GetTarget(int stage) const;                // from 1 on; those beyond the last have the last one's
  int GetStage(int target, int maxStage) const;  // the first that asks for more
};
using MissionConfigTable = config::Table<MissionConfigTableData>;

std::vector<int> GetValidGearIDs(int group);

}  // namespace activities

namespace config::GameTable {
inline activities::MissionConfigTable MissionConfigTableAsset;
}
