/*
 * Deepens one-layer snow in place, with the new id's hit points; other snow gives false.
 */
#include "board/blockers/single/SnowGroundBlocker.h"

namespace board {

bool SnowGroundBlocker::UpgradeToTwoLayers() {
  if (IsGone() || Id() != BlockerID::snow_ground_a_id) return false;
  SetTabledata(BlockerID::snow_ground_b_id);
  CurHP = TableData().data.HP;
  RefreshBg();
  RefreshNearBg();
  return true;
}

}  // namespace board
