/*
 * Runs two fills that do not depend on each other. SliderShow either sets the main picture at once
 * or arms m_isMoving, and AccumulateSliderShow arms m_isGathering for the second one; OnFixed then
 * takes one step of whichever is armed. Both pictures fall back to the node's own Image, so when
 * neither is named they write to the same fill. End callbacks run last in a step, once its state
 * is settled, so they may begin the next show.
 */
#include "ui/widgets/progress/GUIProgress.h"

#include "engine/loop/Time.h"

namespace ui {
namespace {

constexpr float kEmpty = 0.01f;  // shares below it show nothing
constexpr float kGatherSpeed = 8;
constexpr float kStepsASecond = 60;

// Empties the slot before the call, so an action that stores a new one there does not lose it.
void CallOnce(std::function<void()>& action) {
  if (const auto call = std::exchange(action, nullptr)) call();
}

// The part of the remaining way to cover in this step, capped at 1 so that a long step lands on
// the target and not beyond it.
float Share(float speed) { return std::min(1.0f, engine::Time::StepLength() * speed); }

}  // namespace

engine::Ref<engine::Image> GUIProgress::OrOwn(const engine::Ref<engine::Image>& image) const {
  return image ? image : engine::Ref<engine::Image>(GetNode().Get<engine::Image>());
}

void GUIProgress::SliderShow(float x, bool ifSmooth, Action action, float ori,
                             std::function<void(float)> refreshCallBack, bool isLinear) {
  m_isLinear = isLinear;
  m_refreshCallBack = std::move(refreshCallBack);
  m_isMoving = ifSmooth;
  m_target = x;
  m_current = ifSmooth ? ori : x;
  m_endAction = ifSmooth ? std::move(action) : nullptr;
  if (!ifSmooth) UpdateDisplay(x);
}

void GUIProgress::UpdateDisplay(float share) {
  if (m_refreshCallBack) m_refreshCallBack(share);
  // Below 0.01 the fill is 0 and not MinWidth, and the head is hidden. With MinWidth 0.1 and
  // MaxWidth 0.9, a share of 0.5 fills 0.5, but 0.005 fills nothing.
  const bool isEmpty = share < kEmpty;
  const float shown = engine::Clamp01(share);
  if (const auto slider = OrOwn(m_slider)) {
    slider->fillAmount = isEmpty ? 0 : engine::Lerp(MinWidth, MaxWidth, shown);
  }
  if (!m_head) return;
  m_head->SetActive(!isEmpty);
  m_head->SetLocalPosition({engine::Lerp(Head_Oripos, Head_Tarpos, shown), Head_Ypos, 0});
}

void GUIProgress::AccumulateSliderShow(float targetAmount, float doSthAmount, Action doSth, Action endDoSth) {
  const auto slider = OrOwn(m_guiSlider);
  if (!slider) return;
  // Starts from the fill now on screen, so a new target goes on from there without a jump.
  m_gathered = slider->fillAmount;
  m_gatherTarget = targetAmount;
  m_doSthAmount = doSthAmount;
  m_doSth = std::move(doSth);
  m_gatherEnd = std::move(endDoSth);
  m_isGathering = true;
}

void GUIProgress::UpdateAccSlider(float amount) {
  if (const auto slider = OrOwn(m_guiSlider)) slider->fillAmount = amount;
}

void GUIProgress::OnFixed() {
  if (m_isMoving) Move();
  if (m_isGathering) Gather();
}

void GUIProgress::Move() {
  // Linear adds a fixed amount per step: a speed of 100 gives 1/60, so a whole bar takes 60 steps.
  m_current += m_isLinear ? float(LinearSliderSpeed) / 100 / kStepsASecond
                          : (m_target - m_current) * Share(float(SmoothSliderSpeed));
  // The difference is signed: a target below the current share counts as reached, and the first
  // step jumps to it.
  m_isMoving = m_target - m_current > Offset;
  if (!m_isMoving) m_current = m_target;
  UpdateDisplay(m_current);
  if (m_isMoving) return;
  // Dropped before the end action, which may call SliderShow with a new callback that must
  // survive.
  m_refreshCallBack = nullptr;
  CallOnce(m_endAction);
}

void GUIProgress::Gather() {
  m_gathered += (m_gatherTarget - m_gathered) * Share(kGatherSpeed);
  UpdateAccSlider(m_gathered);
  m_isGathering = m_gatherTarget - m_gathered > Offset;
  // Stays true on later steps too; CallOnce keeps it to a single call.
  if (m_doSthAmount > kEmpty && m_doSthAmount - m_gathered <= Offset) CallOnce(m_doSth);
  if (!m_isGathering) CallOnce(m_gatherEnd);
}

}  // namespace ui
