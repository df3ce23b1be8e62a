#pragma once
// Four corners around the cells that a booster would hit.
#include "assets/ResourcePool.h"
#include "boosters/hints/BoostTipTargetGroup.h"

namespace boosters {

class HintCornerEffectDrawer {
 public:
  void Show(const Cells& cells);
  void Hide();

 private:
  std::vector<engine::Ref<engine::Node>> m_corners;
};

}  // namespace boosters
