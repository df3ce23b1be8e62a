#pragma once
// The cheer over the board when everything has been collected.
#include "ui/core/UICtrlBase.h"

namespace level {

struct UIViewLevelPass : ui::UIViewBase {
  NODES(FirstPassText_obj);  // won at the first try
};

class UICtrlLevelPass : public ui::UICtrlBase<UICtrlLevelPass, UIViewLevelPass> {
  void RegisterEvent() override;
  void OnShow() override;
};

}  // namespace level
