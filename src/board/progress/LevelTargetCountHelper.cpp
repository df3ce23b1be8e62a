/*
 * Counts the work that a board still needs and sets it against the work it had at its start, which
 * gives the share of the whole level that is done. Both the start total and the later remainder go
 * through CountBoard, so they share one unit. GameCompletionrate relies on the stored total, so
 * one of the calls that set it has to come first.
 */
#include "board/progress/LevelTargetCountHelper.h"

#include <algorithm>
#include <cmath>

#include "board/blockers/core/water/DuckWaterChaseBoardContext.h"
#include "board/map/TiledMap.h"
#include "board/progress/KindWork.h"
#include "config/level/LevelScriptable.h"

namespace board {

static bool HasDuckTarget() { return Level().Map().CheekLevelHaveTarget(BlockerID::duck_id); }

// Ducks are few, and each is a long way: there the way still takes says how far the level is.
static float CountBoard(bool isLevelStart, int retainedRows) {
  const BoardWork work(Level().Map());
  const std::vector<config::TargetData>& targets = *Level().TargetDataList;
  if (!HasDuckTarget()) return work.Left(targets);
  float left =
      BuildRuntimePlan(Level().Map(), DuckWaterChasePlanningMode::Grouped, isLevelStart, retainedRows)
          .TotalPathCompletionCost();
  // Ducks add nothing here, as the path cost above already holds them; the other targets are added
  // one by one.
  for (const config::TargetData& target : targets)
    left += IsDuck(target.lvldata->type) ? 0 : work.LeftOf(target);
  return left;
}

float CountNewBoard(int retainedRows) { return CountBoard(true, retainedRows); }

void LevelTargetCountHelper::ComputeTotalTargetOnCreateMap() { m_totalTargetCount = CountNewBoard(); }

void LevelTargetCountHelper::ComputeTargetOnOtherMap(const config::LevelScriptable& level) {
  // With fewer than two entries the total counted from the board stays. Otherwise the listed one
  // replaces it, so this has to run after ComputeTotalTargetOnCreateMap.
  if (level.TotalTargetCountList.size() < 2) return;
  const int index = Level().UnlockMapIndex;
  m_totalTargetCount = level.TotalTargetCountList.at(size_t(index));
  m_TargetFinishedInPreMap = level.GetFinishedMapTargetCount(index);
  m_TargetInUnchangedMap = level.GetUnfinishedMapTargetCount(index);
}

float LevelTargetCountHelper::RemainTargetCount() const {
  if (Level().Map().IsDestroyed() || !Level().TargetDataList) return 0;
  return CountBoard(false, 0);
}

// What obstacles add to a board's work doesn't take back what is done.
float LevelTargetCountHelper::GameCompletionrate() const {
  if (Level().Map().IsDestroyed()) return -1;
  const float all = m_TargetFinishedInPreMap + m_totalTargetCount + m_TargetInUnchangedMap;
  // With 10 done before, 40 on this board, 50 to come and 30 remaining, done is 20 of 100, so 20
  // percent. A remainder above the total counts as no progress here, not as a loss.
  const float done = m_TargetFinishedInPreMap + std::max(0.0f, m_totalTargetCount - RemainTargetCount());
  return all > 0 ? std::trunc(done / all * 100) : 0;
}

}  // namespace board
