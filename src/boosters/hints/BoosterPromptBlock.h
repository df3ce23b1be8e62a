#pragma once
// A bubble over a cell of the board: this booster, here.
#include "assets/ResourcePool.h"
#include "boosters/BoostProductTable.h"

namespace boosters {

class BoosterPromptBlock final : public assets::AssetBehaviour {
 public:
  void Init(ItemType type, bool isBelow);  // the cell, where there is no room over it
  void Hide();                             // it leaves, and goes back
};

}  // namespace boosters
