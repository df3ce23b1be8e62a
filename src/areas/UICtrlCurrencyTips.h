#pragma once
// Where diamonds come from, for who has too few of them: the next level is a tap away. Those after the last one bring
// none.
#include "ui/core/UICtrlBase.h"

namespace areas {

struct UIViewCurrencyTips : ui::UIViewBase {
  CLOSE_BUTTONS(BackBtn, CloseBtn, OkBtn);
  BUTTONS(PlayBtn);
  TEXTS(Text);
};

class UICtrlCurrencyTips : public ui::UICtrlBase<UICtrlCurrencyTips, UIViewCurrencyTips> {
 private:
  void RegisterEvent() override;
  void OnShow() override;
};

}  // namespace areas
