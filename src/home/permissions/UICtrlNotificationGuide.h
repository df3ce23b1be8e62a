#pragma once
// What the game's messages are good for, and the way to the phone's settings for them.
#include "ui/core/UICtrlBase.h"

namespace home {

struct UIViewNotificationGuide : ui::UIViewBase {
  CLOSE_BUTTONS(CloseBtn_btn, BlackBack_btn);
  BUTTONS(PlayBtn_btn);
};
class UICtrlNotificationGuide : public ui::UICtrlBase<UICtrlNotificationGuide, UIViewNotificationGuide> {
  void RegisterEvent() override;
  void OnEnd() override;
};

}  // namespace home
