#pragma once
// What the obstacles of a level are, and how they are cleared. A row's ID is the ObstacleInfoID of the blocks
// that it explains, or that of their last stage where they name none; rows with one title are one card.
//
//   {"ID": 179, "TitleID": 9111010, "DescID": 9111011}          content/tables/ObstacleInfoTable/<family>.json
#include "config/Table.h"

namespace boosters {

struct ObstacleInfoTableData {
  int ID = 0;
  int TitleID = 0, DescID = 0;  // texts
  std::string InstructionPic;   // a sprite; without one, the obstacle as it stands on the board
  int SortPriority = 0;         // the highest comes first
  FIELDS(ID, TitleID, DescID, InstructionPic, SortPriority)
};
using ObstacleInfoTable = config::Table<ObstacleInfoTableData>;

// Of cells, not of blocks; their icons have these numbers, too.
constexpr int kBeltInfo = 90001, kPortalInfo = 90003, kFallsInfo = 90004;
constexpr int kSpecialsInfo = 70000,
              kPairsInfo = 70001;  // of every level: the special pieces, and two at once
const ObstacleInfoTableData* FindObstacleInfo(int blockId);  // null when nothing explains it

}  // namespace boosters

namespace config::GameTable {
inline boosters::ObstacleInfoTable ObstacleInfoTableAsset;
}
