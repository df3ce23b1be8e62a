#pragma once
// The way on when no move is left on the board and shuffling can't make one: the level starts anew.
#include "ui/core/UICtrlBase.h"

namespace level {

struct UIViewGameRestart : ui::UIViewBase {
  BUTTONS(RestartBtn);
};

class UICtrlGameRestart : public ui::UICtrlBase<UICtrlGameRestart, UIViewGameRestart> {
  void RegisterEvent() override;
  void OnClickRestart();
};

}  // namespace level
