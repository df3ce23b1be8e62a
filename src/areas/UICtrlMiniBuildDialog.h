#pragma once
// A new player hears what the diamonds are for; then a hand points at the build button.
#include "ui/core/UICtrlBase.h"

namespace areas {

struct UIViewMiniBuildDialog : ui::UIViewBase {
  TEXTS(DialogContent_Text);
  CLOSE_BUTTONS(OK_Button, Next_Button);  // the second is the whole screen
};

class UICtrlMiniBuildDialog : public ui::UICtrlBase<UICtrlMiniBuildDialog, UIViewMiniBuildDialog> {
 private:
  void OnShow() override;
  void OnClickClose() override;
};

}  // namespace areas
