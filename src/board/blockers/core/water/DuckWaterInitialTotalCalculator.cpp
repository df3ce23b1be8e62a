/*
 * Prices the work on each board with ducks before play begins: the board is built from its data,
 * the chase planner finds the ways from water, and their summed cost becomes its TotalTargetCount.
 * RecalculateAllBoards walks the chain of boards; ComputeBoard sets up a level context for one of
 * them and has its map quit before it returns.
 */
#include "board/blockers/core/water/DuckWaterInitialTotalCalculator.h"

#include <algorithm>

#include "board/blockers/core/water/DuckWaterChaseBoardContext.h"
#include "board/falling/DropColors.h"
#include "board/falling/FallingManager.h"
#include "board/map/LevelContext.h"
#include "board/map/TargetData.h"
#include "board/map/TiledMap.h"
#include "board/multiboard/MultiBoardLevelDataUtility.h"
#include "engine/base/Guard.h"

namespace board::DuckWaterInitialTotalCalculator {
namespace {

float ComputeBoard(const config::LevelScriptableData& board, int retainedRows) {
  LevelContext unseen;
  std::vector<TargetData> targets;
  for (const config::LevelTargetData& target : board.targetList) targets.push_back({&target, target.count});
  unseen.CurrentLevelScriptableData = &board;
  unseen.TargetDataList = &targets;
  unseen.Colors.Init(board);
  unseen.Map().Create();
  const DuckWaterChasePlan plan =
      BuildRuntimePlan(unseen.Map(), DuckWaterChasePlanningMode::Grouped, true, retainedRows);
  // The plan holds ids and costs by value, so its sum can still be taken once the map has quit.
  unseen.Map().OnQuit();
  FallingManager::Instance().OnQuit();
  return plan.TotalPathCompletionCost();
}

bool HasDuckTarget(const config::LevelScriptableData& board) {
  return std::any_of(board.targetList.begin(), board.targetList.end(),
                     [](const config::LevelTargetData& target) { return IsDuck(target.type); });
}

}  // namespace

void RecalculateAllBoards(config::LevelScriptableData& root) {
  config::LevelScriptableData* board = &root;
  for (int index = 0; board && index < MultiBoardLevelDataUtility::MaxBoardCount; ++index) {
    const int retained = index > 0 ? MultiBoardLevelDataUtility::GetTopRetainedRows(*board) : 0;
    // If ComputeBoard throws, the assignment isn't reached and the board keeps the total it had.
    if (HasDuckTarget(*board))
      engine::Guarded("the total of a board",
                      [&] { board->TotalTargetCount = ComputeBoard(*board, retained); });
    board = board->NextLevelData.get();
  }
}

}  // namespace board::DuckWaterInitialTotalCalculator
