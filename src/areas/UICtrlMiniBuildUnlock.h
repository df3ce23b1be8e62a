#pragma once
// The next area: what it is called, how it looks, and the button that opens it.
#include "ui/core/UICtrlBase.h"

namespace areas {

struct UIViewMiniBuildUnlock : ui::UIViewBase {
  CLOSE_BUTTONS(BlackBackBtn, CloseBtn);
  BUTTONS(UnlockBtn);
  TEXTS(Title_txt_simple, Description_txt_simple);
  IMAGES(AreasPicture);
};

class UICtrlMiniBuildUnlock : public ui::UICtrlBase<UICtrlMiniBuildUnlock, UIViewMiniBuildUnlock> {
 private:
  void RegisterEvent() override;
  void OnShow() override;
};

}  // namespace areas
