/*
 * Swaps the toaster between its open and closed ids as moves are counted. It does so only in
 * levels that have the open one as a target, and not while a cover lies on it.
 */
#include "board/blockers/single/BreakfastMachineBlocker.h"

#include "board/cells/Tiled.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"

namespace board {
namespace {

constexpr int kSoundOpening = 261, kSoundClosing = 262;

}  // namespace

void BreakfastMachineBlocker::OnMoveCounted(bool isLastMove) {
  if (!Level().Map().CheekLevelHaveTarget(BlockerID::breakfast_open_id)) return;
  const bool opens = IsBreakfastMachineClose(Id());
  if (IsGone() || !SelfTiled || SelfTiled->TopBlocker() || SelfTiled->TopTopBlocker()) return;
  // An open one would close now, so it is left alone.
  if (isLastMove && !opens) return;
  Become(opens ? BlockerID::breakfast_open_id : BlockerID::breakfast_close_id);
  PlayCommonAnimation(opens ? "ele_anim_breakfastmachine_open" : "ele_anim_breakfastmachine_close");
  Level().Stage().PlayLimitSound(opens ? kSoundOpening : kSoundClosing);
}

}  // namespace board
