/*
 * A tap changes the play state at once, while the button itself stays for its closing animation.
 * OnClickSkip sets m_Switch, and from then on Tick adds up the time and finally destroys the
 * window.
 */
#include "level/windows/UICtrlSkipComplete.h"

#include "engine/loop/Time.h"
#include "level/LevelManager.h"

namespace level {
namespace {

using ui::GUIManager;

constexpr float kLeaves = 0.85f;  // seconds that the button takes to go

}  // namespace

UICtrlSkipComplete* UICtrlSkipComplete::OpenUI() {
  return GUIManager::Instance().OpenUI<UICtrlSkipComplete>();
}
UICtrlSkipComplete* UICtrlSkipComplete::UICtrl() {
  return GUIManager::Instance().GetUI<UICtrlSkipComplete>();
}
void UICtrlSkipComplete::CloseUI() {
  if (UICtrlSkipComplete* button = UICtrl()) button->Destroy();
}

void UICtrlSkipComplete::InitCtrl() {
  UICtrlBase::InitCtrl();
  m_Switch = false;
  Show();
}

void UICtrlSkipComplete::RegisterEvent() {
  UICtrlBase::RegisterEvent();
  AddUIClickEvent(uiview->skipButton, engine::On<&UICtrlSkipComplete::OnClickSkip>(this));
}

void UICtrlSkipComplete::OnClickSkip() {
  // Only the first tap gets through, so the play state is switched once.
  if (std::exchange(m_Switch, true)) return;
  m_Delay = 0;
  if (uiview->Animator) uiview->Animator->SetTrigger("close");
  LevelManager::Instance().OnSwitchPlayState(board::LevelPlayState::enSkipComplete);
}

void UICtrlSkipComplete::Tick() {
  // Time counts only after the tap: at 0.8 seconds the button stays, and a further step of 0.1
  // removes it.
  if (!m_Switch || (m_Delay += engine::Time::StepLength()) < kLeaves) return;
  m_Switch = false;
  Destroy();
}

}  // namespace level
