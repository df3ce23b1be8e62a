/*
 * Follows the chain of boards from the root and builds one after another in a level context of its
 * own, to store in each what CountNewBoard makes of it. A board is taken down again before the
 * next is built.
 */
#include "board/progress/BoardTotals.h"

#include <algorithm>

#include "board/falling/DropColors.h"
#include "board/falling/FallingManager.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/multiboard/MultiBoardLevelDataUtility.h"
#include "board/progress/LevelTargetCountHelper.h"
#include "config/level/TargetData.h"
#include "engine/base/Guard.h"

namespace board {
namespace {

float ComputeBoard(const config::LevelScriptableData& board, int retainedRows) {
  LevelContext unseen;
  std::vector<config::TargetData> targets;
  for (const config::LevelTargetData& target : board.targetList) targets.push_back({&target, target.count});
  unseen.CurrentLevelScriptableData = &board;
  unseen.TargetDataList = &targets;
  unseen.Colors.Init(board);
  unseen.Map().Create();
  // CountNewBoard isn't handed the board, so it has to run between Create and OnQuit, with the
  // context filled.
  const float total = CountNewBoard(retainedRows);
  unseen.Map().OnQuit();
  FallingManager::Instance().OnQuit();
  return total;
}

}  // namespace

void RecalculateBoardTotals(config::LevelScriptableData& root) {
  if (!root.NextLevelData) return;  // the only board counts itself
  config::LevelScriptableData* board = &root;
  for (int index = 0; board && index < MultiBoardLevelDataUtility::MaxBoardCount; ++index) {
    // A later board keeps some rows at its top; the first has none to keep.
    const int retained = index > 0 ? MultiBoardLevelDataUtility::GetTopRetainedRows(*board) : 0;
    engine::Guarded("the total of a board",
                    [&] { board->TotalTargetCount = ComputeBoard(*board, retained); });
    board = board->NextLevelData.get();
  }
}

}  // namespace board
