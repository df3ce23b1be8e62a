/*
 * Ranks blockers and cells by the priority in their data rows, for choosing the best target. The
 * constructor lists the goals still to be collected, highest priority first; equal ones keep the
 * level's order.
 */
#include "board/effects/targets/BaseBestMatchFilter.h"

#include <algorithm>

#include "board/blockers/core/KindTraits.h"
#include "board/cells/Tiled.h"
#include "board/map/LevelContext.h"
#include "config/level/LevelRecords.h"
#include "config/level/TargetData.h"

namespace board {

BaseBestMatchFilter::BaseBestMatchFilter(bool isSimulated) : m_simulate(isSimulated) {
  for (const config::TargetData& target : *Level().TargetDataList) {
    if (target.needCollect > 0) m_TargetList.push_back(target.lvldata->type);
  }
  std::stable_sort(m_TargetList.begin(), m_TargetList.end(),
                   [](int a, int b) { return GetPriorityById(a) > GetPriorityById(b); });
}

size_t BaseBestMatchFilter::PickCandidateIndex(size_t count) const {
  // A simulation takes the first and draws nothing, so it leaves the level's generator untouched.
  // The result is an index, so `count` must be at least 1.
  return m_simulate ? 0 : size_t(Level().RandomRange(0, int(count)));
}

// Spawners with nothing left to give are of no use.
int BaseBestMatchFilter::GetPriorityById(int id) {
  if (IsSpent(id)) return 0;
  const BlockScriptableData* row = GetBlockData(id);
  return row ? row->data.BestMacthPriority : 0;
}

int BaseBestMatchFilter::GetSortPriority(const Tiled& tiled) {
  // A cover hides what lies below it: only its own priority counts. Without one the highest layer
  // decides, so 3, 0 and 7 give 7, and an empty cell gives 1.
  if (const Blocker* cover = tiled.TopTopBlocker()) return std::max(1, GetPriorityById(cover->Id()));
  int priority = 1;
  for (const Blocker* blocker :
       {tiled.TopBlocker(), tiled.MiddleBlocker(), static_cast<Blocker*>(tiled.CanMoveBlocker),
        tiled.BottomBlocker(), tiled.BelowBottomBlocker()}) {
    if (blocker) priority = std::max(priority, GetPriorityById(blocker->Id()));
  }
  return priority;
}

}  // namespace board
