// What the wheel teaches: to turn it, to stake more, to hold the button, and to stop again. A hand points for who forgets.
#include "config/GameTable.h"
#include "engine/input/GameInput.h"
#include "engine/loop/Time.h"
#include "events/nest/UICtrlDragonNestWheel.h"
#include "ui/guides/CommonGuideHelper.h"

namespace events {

using ui::CommonGuideHelper;
using ui::EnGuideType;
using enum DragonNestMgr::GuideStep;

// Offers one step at a time after a short wait, in the order turning, holding, staking. If the
// player presses the button meanwhile, nothing is shown.
engine::Task<> UICtrlDragonNestWheel::CheckGuide(engine::CancelToken) {
  constexpr float kWait = 1.2f;
  co_await engine::Seconds(kWait);
  if (m_isPressed) co_return;
  if (Nest().IsNeedGuide(GUIDE_STEP_BOSS_SPIN)) {
    // Without a token the first step stays open, and no later one is offered in its place.
    if (NestData().CoinNum > 0) TryGuide(GUIDE_STEP_BOSS_SPIN);
  } else if (IsGuideLongPress()) {
    TryGuide(GUIDE_STEP_LONG_PRESS);
  } else {
    TryGuide(GUIDE_STEP_BOSS_MULTI_CHANGE);
  }
}

// Whoever got the wheel to turn by itself already knows how to hold the button, so that step is
// marked as finished. The hint to stop comes a second later, if the wheel still turns by itself
// then.
engine::Task<> UICtrlDragonNestWheel::GuideStopAuto(engine::CancelToken) {
  constexpr float kWait = 1;
  if (NestData().GuideStep < GUIDE_STEP_LONG_PRESS) Nest().SetFinishedGuideStep(GUIDE_STEP_LONG_PRESS);
  co_await engine::Seconds(kWait);
  if (m_isAuto) TryGuide(GUIDE_STEP_STOP_AUTO);
}

// Who has many tokens learns this in place of the multiplier.
bool UICtrlDragonNestWheel::IsGuideLongPress() const {
  constexpr int kMany = 50, kTurns = 2;
  // Integer division: 50 tokens at a multiplier of 20 count as 2 turns, too few to hold the button
  // for.
  if (NestData().CoinNum < kMany || NestData().CoinNum / m_multiplier <= kTurns) return false;
  // Merely asking moves the player's progress on, although the method is const: the multiplier's
  // step is closed before the next one is looked up.
  if (NestData().GuideStep < GUIDE_STEP_BOSS_MULTI_CHANGE)
    Nest().SetFinishedGuideStep(GUIDE_STEP_BOSS_MULTI_CHANGE);
  return Nest().IsNeedGuide(GUIDE_STEP_LONG_PRESS);
}

// Done as soon as it is shown: a step comes once, skipped or not.
void UICtrlDragonNestWheel::TryGuide(DragonNestMgr::GuideStep step) {
  // Steps, guide types and texts are matched by their distance from GUIDE_STEP_BOSS_SPIN, so the
  // three must stay in the same order. That step itself has index 0 and text 23100.
  constexpr int kFirstText = 23100, kNextMultiplier = 5;
  if (!TakesTaps() || CommonGuideHelper::IsGuiding() || !Nest().IsNeedGuide(step)) return;
  const bool isMultiplier = step == GUIDE_STEP_BOSS_MULTI_CHANGE;
  // Leaves before the step is marked as finished, so it can still come when there are enough
  // tokens.
  if (isMultiplier && NestData().CoinNum < kNextMultiplier) return;  // he couldn't turn the wheel with it
  const ui::Part<ui::GUIButton>& button = isMultiplier ? uiview->MultiChangeBtn : uiview->SpinBtn;
  const int index = step - GUIDE_STEP_BOSS_SPIN;
  CommonGuideHelper::StartGuide(
      {.Type = EnGuideType(int(EnGuideType::enDragonNestBossSpin) + index),
       .ResponseArea = &engine::RectTransform::Ensure(button->GetNode()),
       .ContentTxt = config::GameTable::GetStr(kFirstText + index),
       .GuideStyle = isMultiplier ? ui::EnGuideStyle::Arrow : ui::EnGuideStyle::Hand,
       .IsShowSkip = true,
       .StartAct = [step] { Nest().SetFinishedGuideStep(step); }});
}

// ---------------------------------------------------------------- a hand that points

void UICtrlDragonNestWheel::ShowHints() {
  constexpr int kManyLowSpins = 20;
  constexpr double kIdle = 10, kShown = 5, kUntilTouched = 1e9;
  const double now = engine::Time::Scaled();
  const DragonSlotInfo* slot = Slot();
  if (CommonGuideHelper::IsGuiding() || m_isSpinning || engine::GameInput::Pressed() || now > m_handUntil) {
    uiview->GuideHand.SetActive(false);
  }
  // Each of these starts the idle time anew.
  if (CommonGuideHelper::IsGuiding() || m_isSpinning || engine::GameInput::Pressed()) m_lastTouch = now;
  if (!TakesTaps() || m_isSpinning || CommonGuideHelper::IsGuiding() || !slot || slot->IsCompleteBoss() ||
      NestData().CoinNum < 1)
    return;
  // Counting begins again once the hand has pointed, so the next hint needs another 20 low turns.
  if (m_lowSpins >= kManyLowSpins && m_multiplier < MultiplierUpTo(NestData().CoinNum)) {
    m_lowSpins = 0;
    PointAt(uiview->MultiChangeBtn, now + kShown);
  } else if (!m_hasShownIdleHand && now > m_lastTouch + kIdle) {
    m_hasShownIdleHand = true;
    // The end lies so far off that in practice a touch, a turn or a guide takes the hand away.
    PointAt(uiview->SpinBtn, now + kUntilTouched);
  }
}

void UICtrlDragonNestWheel::PointAt(const ui::Part<ui::GUIButton>& button, double until) {
  m_handUntil = until;
  uiview->GuideHand.SetActive(true);
  // Button and hand may have different parents, so the position is converted to the space of the
  // hand's parent.
  uiview->GuideHand->Tap(uiview->GuideHand->GetNode().Parent()->ToLocal(button->GetNode().Position()).XY());
}

}  // namespace events
