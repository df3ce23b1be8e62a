#pragma once
// The button that cuts the bonus of a won level short.
#include "engine/motion/Animator.h"
#include "ui/core/UICtrlBase.h"

namespace level {

struct UIViewSkipComplete : ui::UIViewBase {
  BUTTONS(skipButton);
  PARTS(engine::Animator, Animator);
};

class UICtrlSkipComplete : public ui::UICtrlBase<UICtrlSkipComplete, UIViewSkipComplete> {
 public:
  void Close() override { Destroy(); }

 private:
  void RegisterEvent() override;
  void OnClickSkip();
};

}  // namespace level
