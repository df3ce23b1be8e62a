#pragma once
// What follows a settled move, and what runs again when a later step changed the board.
#include "config/Table.h"

namespace board {

enum class FinishState : int {
  enNone = 0,
  enSecondStageBlockers = 1,
  enCheck = 3,
  enBonus = 4,
  enBeforeBonus = 5,
  enPopupStar = 6,
  enEndPreMatch = 7,
  enConveyorMove = 8,
  enConveyorMatch = 9,
  enSuccess = 10,
  enShuffle = 11,
  enAddFive = 12,
  enEnd = 13,
  enDuckWaterSpread = 14,
};

struct FinishStatePriorityTableData {
  int ID = 0;  // FinishState
  int NextFinishStateId = 0;
  int Priority = 0;  // of those that may run again; 0 or less: never
  bool MultiTimes = false;
  int FSState = 0;  // FSStateType started then; 0: none
  FIELDS(ID, NextFinishStateId, Priority, MultiTimes, FSState)
};

}  // namespace board

namespace config::GameTable {
inline Table<board::FinishStatePriorityTableData> FinishStatePriorityTableAsset;
}
