#pragma once
// How much is left to do in the level: what its targets still need, and what stands in their way. The unit is a
// hit or a collected piece, or a share of one; KindWork.cpp says what each kind of obstacle takes.
//
//   TargetCount().GameCompletionrate()      // 0 to 100, over all boards of the level
//
// It only looks at the board.
#include "board/map/LevelContext.h"

namespace config {
struct LevelScriptable;
}

namespace board {

class LevelTargetCountHelper {
 public:
  void ComputeTotalTargetOnCreateMap();  // nothing has happened yet on the board
  void ComputeTargetOnOtherMap(const config::LevelScriptable& level);
  // The board goes on where it was left: what it took at its start is known.
  void GoOnWith(float total) { m_totalTargetCount = total; }

  float TotalTargetCount() const { return m_totalTargetCount; }  // of this board, at its start
  float RemainTargetCount() const;
  float GameCompletionrate() const;  // in whole percent; -1 while there is no board

 private:
  float m_totalTargetCount = 0;
  float m_TargetFinishedInPreMap = 0, m_TargetInUnchangedMap = 0;  // of the level's other boards
};

// What it takes to reach the targets of a board that has just been built. Of one with ducks the upper rows may
// count as water: they come from the board before.
float CountNewBoard(int retainedRows = 0);

inline LevelTargetCountHelper& TargetCount() { return Level().Shared<LevelTargetCountHelper>(); }

}  // namespace board
