#include "level/LevelTargets.h"

#include "board/blockers/core/BlockerKinds.h"
#include "board/multiboard/DuckMultiBoardProgressController.h"

namespace level {

int CountWanted(const config::LevelScriptableData& level, const config::LevelTargetData& target) {
  using Ducks = board::DuckMultiBoardProgressController;
  const bool isOfAllBoards = board::IsDuck(target.type) && Ducks::IsConfigured(level);
  const int ducks = isOfAllBoards ? Ducks::ComputeConfiguredDuckCount(level) : 0;
  return ducks > 0 ? ducks : target.count;
}

}  // namespace level
