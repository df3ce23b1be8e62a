#pragma once
// There is a newer version of the game.
#include "ui/core/UICtrlBase.h"

namespace home {

struct UIViewUpdateInvitation : ui::UIViewBase {
  CLOSE_BUTTONS(CloseBtn_btn, BlackBack_btn);
  BUTTONS(OKBtn_btn);
};
class UICtrlUpdateInvitation : public ui::UICtrlBase<UICtrlUpdateInvitation, UIViewUpdateInvitation> {
  void RegisterEvent() override;
  void OnShow() override;
  void Tick() override;
  void OnClickClose() override;
  bool AndroidBackPressed() override;
};

}  // namespace home
