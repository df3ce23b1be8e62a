#pragma once
// "Area complete!", with all that shines. Whoever opens it takes it away again.
#include "ui/core/UICtrlBase.h"

namespace areas {

struct UIViewAreasFinish : ui::UIViewBase {
  TEXTS(AreaName);
  NODES(Eff_AreaFinishRoot_trans);  // fireworks
};

class UICtrlAreasFinish : public ui::UICtrlBase<UICtrlAreasFinish, UIViewAreasFinish> {
 private:
  void OnShow() override;
  bool AndroidBackPressed() override { return true; }
};

}  // namespace areas
