#pragma once
// A tag on the cards of hard levels: what a win of this one pays.
#include "ui/core/UICtrlBase.h"

namespace level {

bool HasLevelRepay();  // more than any level does

struct UIViewLevelRepay : ui::UIViewBase {
  TEXTS(CoinTxt_simple);
};

class UICtrlLevelRepayBase : public ui::UICtrlBase<UICtrlLevelRepayBase, UIViewLevelRepay> {
 public:
  void OnShow() override;
};

}  // namespace level
