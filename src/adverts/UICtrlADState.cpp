/*
 * Runs the waiting window in three stages that Tick moves through: five seconds of a turning ring,
 * the clip that plays when no advert came, then one more second before the window destroys itself.
 * ChangeMainProgress makes each move and sets the timer to zero, so each stage counts its own
 * time. Opening with NoAd skips the first stage.
 */
#include "adverts/UICtrlADState.h"

#include "core/utils/Screen.h"

namespace adverts {

constexpr float kMaxWaitTime = 5, kNoADDelayWaitTime = 1;  // seconds
constexpr float kDegreesEachStep = -5;

void UICtrlADState::OnChangeState(AdLoadingState state) {
  ChangeMainProgress(state == AdLoadingState::Loading ? StateProGress::CountDown
                                                      : StateProGress::ChangeState);
}

void UICtrlADState::ChangeMainProgress(StateProGress progress) {
  m_mainTimer = 0;
  m_mainProgress = progress;
  if (!uiview->ChangeStateAni) return;
  if (progress == StateProGress::CountDown) uiview->ChangeStateAni->Stop();
  if (progress == StateProGress::ChangeState) {
    m_changeADClipLength = uiview->ChangeStateAni->Play("ui_anim_adstate_change_state");
  }
}

void UICtrlADState::Tick() {
  m_mainTimer += core::Utils::GetFixedUnscaledDeltaTime();
  switch (m_mainProgress) {
    case StateProGress::CountDown:
      if (uiview->Ring)
        uiview->Ring->SetLocalRotation(uiview->Ring->LocalRotation() * engine::Quat::Turn(kDegreesEachStep));
      if (m_mainTimer < kMaxWaitTime) return;
      // Without IsOverTime the wait counts as over; an answer of false starts another five
      // seconds.
      return ChangeMainProgress(!m_data.IsOverTime || m_data.IsOverTime() ? StateProGress::ChangeState
                                                                          : StateProGress::CountDown);
    case StateProGress::ChangeState:
      if (m_mainTimer >= m_changeADClipLength) ChangeMainProgress(StateProGress::NoADCountDown);
      return;
    case StateProGress::NoADCountDown:
      if (m_mainTimer >= kNoADDelayWaitTime) Destroy();
  }
}

void UICtrlADState::OnEnd() {
  // Emptied before the call, so OnGone runs once even if it leads back here.
  if (const auto gone = std::exchange(m_data.OnGone, nullptr)) gone();
}

}  // namespace adverts
