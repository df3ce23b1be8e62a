#pragma once
// Tells what a one-hit-win level pays at the first try.
#include "ui/core/UICtrlBase.h"

namespace level {

struct UIViewOneHitWinInstruction : ui::UIViewBase {
  CLOSE_BUTTONS(BlackBack_Btn, InstructionClose_btn);
  TEXTS(Instruction_text_simple, Coins);
};

class UICtrlOneHitWinInstruction
    : public ui::UICtrlBase<UICtrlOneHitWinInstruction, UIViewOneHitWinInstruction> {
 public:
  void OnShow() override;
};

}  // namespace level
