#pragma once
// The button that cuts the bonus of a won level short.
#include "engine/motion/Animator.h"
#include "ui/core/UICtrlBase.h"

namespace level {

struct UIViewSkipComplete : ui::UIViewBase {
  ui::Part<ui::GUIButton> skipButton{this, "skipButton"};
  ui::Part<engine::Animator> Animator{this, "Animator"};
};

class UICtrlSkipComplete : public ui::UICtrlBase<UIViewSkipComplete> {
 public:
  static UICtrlSkipComplete* OpenUI();
  static UICtrlSkipComplete* UICtrl();  // null when it isn't there
  static void CloseUI();

  void InitCtrl() override;
  void RegisterEvent() override;
  void Tick() override;

 private:
  void OnClickSkip();
  float m_Delay = 0;      // since the tap
  bool m_Switch = false;  // tapped
};

}  // namespace level
