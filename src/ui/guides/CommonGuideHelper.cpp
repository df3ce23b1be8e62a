/*
 * Runs one guide step at a time through the shared slot s_curData; a step is recognised there by
 * its pointer, not by its content. Steps reach the slot directly, after a short look around,
 * through the pop-up queue, or from s_waiting once nothing is in the way. TryCloseGuide ends a
 * step with its callbacks, while OnTargetIsGone drops it without them. TryContinueGroupNext feeds
 * the next step of a group into StartGuide; the group stays set through its last step, until a
 * further call finds it empty.
 */
#include "ui/guides/CommonGuideHelper.h"

#include <algorithm>

#include "engine/base/Guard.h"
#include "engine/input/GameInput.h"
#include "engine/loop/Time.h"
#include "engine/ui/EventSystem.h"
#include "ui/guides/UICtrlCommonGuide.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/PlaceIn.h"

namespace ui {

CommonGuideGroupData& CommonGuideGroupData::AddGuideData(OneStepCommonGuideData step,
                                                         UIPopDefinitionEnum popId) {
  m_steps.emplace_back(std::move(step), popId);
  return *this;
}

namespace {

constexpr float kLooksAround = 0.85f;  // seconds after the page, which has come in meanwhile

bool CanBeTapped(const engine::Ref<engine::RectTransform>& target) {
  return IsSeen(target) && !IsCovered(target->GetNode());
}

// Holds only while a tap is being delivered, so a pointer that merely rests on the target doesn't
// count.
bool IsTapped(const engine::Ref<engine::RectTransform>& target) {
  return engine::EventSystem::IsDelivering() && IsAt(target, engine::GameInput::Position().XY());
}

}  // namespace

engine::Task<> CommonGuideHelper::OpenWhenLookedAround(Step step) {
  const double until = engine::Time::Scaled() + kLooksAround;
  while (s_curData == step && IsSeen(step->ResponseArea) && engine::Time::Scaled() < until)
    co_await engine::NextFrame();
  // Another step may have taken the slot, or the guide been cleared, during the wait; then this
  // one must not touch what is there now.
  if (s_curData != step) co_return;
  if (!CanBeTapped(step->ResponseArea)) co_return OnTargetIsGone();
  UICtrlCommonGuide::OpenUI(step);
}

// TryCloseGuide sets s_lastSeen, so the next step of a group comes without a second look around.
// kNever lies so far back that the difference is far above 3.
bool CommonGuideHelper::FollowsAnother() {
  constexpr double kFollows = 3;  // seconds
  return engine::Time::Scaled() - s_lastSeen <= kFollows;
}

void CommonGuideHelper::StartGuide(OneStepCommonGuideData data, UIPopDefinitionEnum popId) {
  // Taken out before data is moved into the step. Just the pop-up route below asks it; a step
  // without a popId starts without that question.
  auto isDue = std::move(data.IsDue);
  const Step step = std::make_shared<OneStepCommonGuideData>(std::move(data));
  auto open = [step]() -> IUICtrlBase* {
    // The queue may call this long after StartGuide returned, when another step holds the slot.
    if (s_curData) return nullptr;
    s_curData = step;
    return UICtrlCommonGuide::OpenUI(step);
  };
  if (popId == UIPopDefinitionEnum::UNDEFINED) {
    if (step->ComesAtOnce || FollowsAnother()) {
      open();
    } else if (!s_curData && IsSeen(step->ResponseArea)) {
      // The slot is taken before the wait, so no second step can start during these 0.85 s.
      s_curData = step;
      OpenWhenLookedAround(step).Start();
    }
    return;
  }
  AutoPopConfig config = AutoPopUIManager::CreateConfig<UICtrlCommonGuide>(popId);
  config.BlockRaycast = false;  // it leaves its target free, and covers the rest itself
  config.Condition = [step, isDue = std::move(isDue)] {
    return !s_curData && IsSeen(step->ResponseArea) && (!isDue || isDue());
  };
  config.CreateUI = std::move(open);
  AutoPopUIManager::Instance().OpenUI(std::move(config));
}

void CommonGuideHelper::StartGuideWhenFree(OneStepCommonGuideData data) {
  // Steps count as the same by type, target and text; callbacks can't be compared. This has to run
  // before data is moved from below.
  const auto isIt = [&data](const Step& step) {
    return step && step->Type == data.Type && step->ResponseArea == data.ResponseArea &&
           step->ContentTxt == data.ContentTxt;
  };
  if (isIt(s_curData) || std::ranges::any_of(s_waiting, isIt)) return;
  s_waiting.push_back(std::make_shared<OneStepCommonGuideData>(std::move(data)));
  OpenWhenFree(s_waiting.back()).Start();
}

engine::Task<> CommonGuideHelper::OpenWhenFree(Step step) {
  constexpr double kPatience = 0.25;  // seconds, in which one page makes way for the next
  double freeAt = engine::Time::Scaled();
  while (step->ResponseArea) {
    const double now = engine::Time::Scaled();
    // Each blocked frame starts the wait anew, so the way must be free without a break: if it was
    // last blocked at 10.0 s, the step opens at about 10.25 s after another step, or 10.85 s
    // otherwise.
    if (IsGuiding() || !CanBeTapped(step->ResponseArea)) freeAt = now;
    if (now - freeAt >= (step->ComesAtOnce || FollowsAnother() ? kPatience : kLooksAround)) break;
    co_await engine::NextFrame();
  }
  // The coroutine holds its own copy of the pointer, so the step outlives its place in the list.
  std::erase(s_waiting, step);
  if (!step->ResponseArea || (step->IsDue && !step->IsDue())) co_return;
  s_curData = step;
  UICtrlCommonGuide::OpenUI(step);
}

void CommonGuideHelper::StartGuide(CommonGuideGroupData group) {
  if (s_curGroupData) return;
  s_curGroupData = std::move(group);
  TryContinueGroupNext();
}

// Who does by himself what a step was going to show knows it. Who does something else before that sees it another time.
void CommonGuideHelper::TryCloseGuide() {
  if (!s_curData) return;
  // A step still in its look around ends properly only by a tap on its target; otherwise it is
  // dropped without StartAct or EndAct, and its group with it.
  if (!UICtrlCommonGuide::IsShowing(s_curData) && !IsTapped(s_curData->ResponseArea)) return OnTargetIsGone();
  // The slot is emptied before the callbacks run, so that they can start another guide.
  const Step step = std::exchange(s_curData, nullptr);
  s_lastSeen = engine::Time::Scaled();
  if (const auto start = std::exchange(step->StartAct, nullptr)) engine::Guarded("start of a guide", start);
  if (step->EndAct) engine::Guarded("end of a guide", step->EndAct);
  core::EventDispatcher::Notify(event::OnCommonGuideClose, step->Type);
  // Asked again because a callback may have put another step's window up, which must stay.
  if (UICtrlCommonGuide::IsShowing(step)) UICtrlCommonGuide::UICtrl()->Destroy();
}

void CommonGuideHelper::TryContinueGroupNext() {
  if (!s_curGroupData) return;
  auto& steps = s_curGroupData->m_steps;
  if (steps.empty()) {
    s_curGroupData.reset();
    return;
  }
  // Moved out first: the reset below destroys the group, and StartGuide needs a step that no
  // longer lives in it.
  auto [step, popId] = std::move(steps.front());
  steps.pop_front();
  // One that can't be shown would never be closed, and nothing lead on from it.
  const bool mayBegin = !s_curData && IsSeen(step.ResponseArea);
  // A step with a popId may still wait in the queue, whose condition checks the same things later.
  // One without would be silently refused by StartGuide and leave the group set for good.
  if (!mayBegin && popId == UIPopDefinitionEnum::UNDEFINED) return s_curGroupData.reset();
  StartGuide(std::move(step), popId);
}

void CommonGuideHelper::TryCloseGuideAndGroupNext() {
  TryCloseGuide();
  TryContinueGroupNext();
}

void CommonGuideHelper::ClearGuide() {
  s_curData = nullptr;
  s_curGroupData.reset();
  s_lastSeen = kNever;
}

void CommonGuideHelper::OnTargetIsGone() {
  // The step is kept here because ClearGuide drops the slot, and the close event still needs its
  // type. With the slot empty, a call of OnWindowIsGone for this step does nothing.
  const Step step = std::exchange(s_curData, nullptr);
  ClearGuide();
  if (step) core::EventDispatcher::Notify(event::OnCommonGuideClose, step->Type);
  if (UICtrlCommonGuide* window = UICtrlCommonGuide::UICtrl()) window->Destroy();
}

void CommonGuideHelper::OnWindowIsGone(const Step& step) {
  // A step that TryCloseGuide ended has already left the slot, so its window's end doesn't drop
  // the guide that follows.
  if (step && step == s_curData) OnTargetIsGone();
}

bool CommonGuideHelper::IsType(EnGuideType type) { return s_curData && s_curData->Type == type; }

bool CommonGuideHelper::ContainsType(EnGuideType type) {
  if (IsType(type)) return true;
  if (!s_curGroupData) return false;
  const auto& steps = s_curGroupData->m_steps;
  return std::any_of(steps.begin(), steps.end(),
                     [type](const auto& step) { return step.first.Type == type; });
}

bool CommonGuideHelper::IsGuiding() { return s_curData || s_curGroupData; }

bool CommonGuideHelper::IsOn(const UIViewBase& page) {
  return UICtrlCommonGuide::IsShowing(s_curData) && s_curData->ResponseArea &&
         s_curData->ResponseArea->GetNode().IsChildOf(page.GetNode());
}

}  // namespace ui
