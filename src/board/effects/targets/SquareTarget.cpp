/*
 * Marks a cell and its blocker as taken while something flies there, and undoes those marks on
 * release.
 */
#include "board/effects/targets/SquareTarget.h"

#include "board/cells/Tiled.h"
#include "board/effects/targets/WithEffectBestMatchFilter.h"

namespace board {

SquareTarget SquareTarget::Reserve(Tiled& tiled, Blocker* blocker) {
  tiled.SetSquareTarget(true);
  if (blocker) blocker->SetSquareTarget(true);
  return {&tiled, blocker};
}

void SquareTarget::Release() {
  if (tiled) tiled->SetSquareTarget(false);
  if (blocker) blocker->SetSquareTarget(false);
  // Must come before the reset below, which clears reachFrom.
  if (reachOf) RemoveSuperSquareForbidSelect(*reachFrom, reachOf);
  *this = {};
}

}  // namespace board
