#pragma once
// The way on when no move is left on the board and shuffling can't make one: the level starts anew.
#include "ui/core/UICtrlBase.h"

namespace level {

struct UIViewGameRestart : ui::UIViewBase {
  ui::Part<ui::GUIButton> RestartBtn{this, "RestartBtn"};
};

class UICtrlGameRestart : public ui::UICtrlBase<UIViewGameRestart> {
 public:
  static UICtrlGameRestart* OpenUI();
  static UICtrlGameRestart* UICtrl();  // null when it isn't there
  static void CloseUI();

  void InitCtrl() override;
  void RegisterEvent() override;

 private:
  void OnClickRestart();
};

}  // namespace level
