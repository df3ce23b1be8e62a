#pragma once
// Tells that levels bring more to the merging event for a day. By how much flies to the event's icon.
#include "activities/buffs/BuffReward.h"

namespace activities {

struct UIViewMergeBoostActivate : UIViewBuffReward {
  IMAGES(FactorImg);
  NODES(ClockRootTransform);
};

class UICtrlMergeBoostActivate
    : public ui::UICtrlBase<UICtrlMergeBoostActivate, UIViewMergeBoostActivate, BuffReward> {
  void OnShow() override;
  std::string Text() const override;
  engine::Node* Target() const override;
};

}  // namespace activities
