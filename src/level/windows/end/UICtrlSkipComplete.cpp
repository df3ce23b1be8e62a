/*
 * Lets the player skip the bonus: the level switches to enSkipComplete at once, while the button
 * plays its leaving and the window ends 0.85 s later.
 */
#include "level/windows/end/UICtrlSkipComplete.h"

#include "level/LevelManager.h"

namespace level {

constexpr float kButtonLeaves = 0.85f;  // seconds that the button takes to go

void UICtrlSkipComplete::RegisterEvent() {
  AddUIClickEvent(uiview->skipButton, [this] { OnClickSkip(); });
}

void UICtrlSkipComplete::OnClickSkip() {
  IsClosing = true;
  if (uiview->Animator) uiview->Animator->SetTrigger("close");
  RegisterTimer(kButtonLeaves, [this] { Destroy(); });
  LevelManager::Instance().OnSwitchPlayState(board::LevelPlayState::enSkipComplete);
}

}  // namespace level
