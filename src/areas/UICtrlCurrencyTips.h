#pragma once
// Where diamonds come from, for who has too few of them: the next level is a tap away.
#include "ui/core/UICtrlBase.h"

namespace areas {

struct UIViewCurrencyTips : ui::UIViewBase {
  CLOSE_BUTTONS(BackBtn, CloseBtn);
  BUTTONS(PlayBtn);
};

class UICtrlCurrencyTips : public ui::UICtrlBase<UICtrlCurrencyTips, UIViewCurrencyTips> {
 private:
  void RegisterEvent() override;
};

}  // namespace areas
