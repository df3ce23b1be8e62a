#pragma once
// Says that what the player wants needs a connection.
#include "ui/core/UICtrlBase.h"

namespace net {

struct UICtrlConnectionLostData {
  std::string OpenType;  // what was wanted, for the reports
};

struct UIViewConnectionLost : ui::UIViewBase {
  CLOSE_BUTTONS(BlackBack_btn, CloseBtn_btn, OKBtn_btn);
};

class UICtrlConnectionLost
    : public ui::UICtrlBase<UICtrlConnectionLost, UIViewConnectionLost, ui::Shows<UICtrlConnectionLostData>> {
 public:
  void OnShow() override;
};

}  // namespace net
