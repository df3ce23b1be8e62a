#pragma once
// The cheer over the board when everything has been collected.
#include "ui/core/UICtrlBase.h"

namespace level {

struct UIViewLevelPass : ui::UIViewBase {
  ui::Part<engine::Node> FirstPassText_obj{this, "FirstPassText_obj"};  // won at the first try
};

class UICtrlLevelPass : public ui::UICtrlBase<UIViewLevelPass> {
 public:
  static UICtrlLevelPass* OpenUI();
  void InitCtrl() override;
  void Show() override;
  void RegisterEvent() override;
};

}  // namespace level
