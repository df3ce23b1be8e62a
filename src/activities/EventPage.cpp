#include "activities/EventPage.h"

#include "activities/LeavesWithItsEvent.h"
#include "app/device/VibrateManager.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "home/HomepageManager.h"
#include "player/UserEvents.h"
#include "ui/guides/CommonGuideHelper.h"

namespace activities {
namespace {

using config::GameTable::GetStr;

constexpr int kStageText = 23979;  // "Stage {0}"

void ShowStage(const EventStageMark& mark, int number, EventStageState state) {
  const std::string text = engine::FormatText(GetStr(kStageText), number);
  for (const auto* label : {&mark.stageText_green, &mark.stageText_yellow}) (*label)->SetString(text);
  mark.stateHandler->ChangeState(state);
}

void ShowTrack(const UIViewTrackPage& track, const EventProgress& progress) {
  if (progress.figure > 0) track.Figure->SetSkin(std::to_string(progress.figure));
  for (size_t i = 0; i < track.stageList.size(); ++i) {
    const bool isThere = i < progress.stages.size();
    track.stageList[i]->Root()->SetActive(isThere);
    if (isThere) ShowStage(*track.stageList[i], int(i) + 1, progress.stages[i]);
  }
}

}  // namespace

void EventPage::RegisterEvent() {
  Parts().ProgressBar->onValueChanged.Add(engine::On<&EventPage::OnCount>(this));
  AddUIClickEvent(Parts().ContinueBtn,
                  [this] { LeaveFor([] { home::HomepageManager::Instance().ClickLevelBtn(); }); });
  AddEvent(player::event::OnAppTimeUpdateSuccess, engine::On<&EventPage::OnTimeIsCertain>(this));
}

// The bar counts on while the page leaves the picture.
void EventPage::OnEnd() {
  if (View()) Parts().ProgressBar->onValueChanged.Remove(engine::On<&EventPage::OnCount>(this));
}

// Offline an event waits until its end is certain (CertainEnd.h): it asks for no more wins.
bool EventPage::IsOver(const EventProgress& progress) const {
  return progress.remainTime < 1 && Event() && Event()->State() == ActivityState::ON &&
         Event()->RemainTime() < 1;
}

void EventPage::OnShow() {
  const EventProgress progress = Progress();
  const bool isOver = m_isOver = IsOver(progress);
  if (const auto* track = dynamic_cast<const UIViewTrackPage*>(View())) ShowTrack(*track, progress);
  Parts().DescText->SetString(isOver ? GetStr(kIsOverText) : Text(progress));
  const int shown = progress.IsReached() || progress.seen < 0 ? progress.cur : progress.seen;
  Parts().ProgressBar->SetValueRange({0, float(std::max(progress.total, 1))});
  Parts().ProgressBar->SetValue(float(progress.total > 0 ? shown : 1), false);
  OnCount(float(shown));
  ShowClock(isOver ? 0 : progress.remainTime);  // it says "Finished"
}

// The phone's clock may have been ahead: then there is time left.
void EventPage::OnTimeIsCertain() {
  if (m_isOver) EventPage::OnShow();
}

// What is new is counted before the player's eyes.
void EventPage::OnOpenAnimationEnd() {
  const EventProgress progress = Progress();
  OnProgressSeen();
  if (progress.IsReached() || progress.seen < 0 || progress.seen >= progress.cur) return;
  app::VibrateManager::Instance().TriggerVibrate(app::VibrateScene::OneShotProgress);
  Parts().ProgressBar->SetValueByTween(float(progress.cur), true);
}

std::string EventPage::Text(const EventProgress& progress) const {
  const int reached = progress.IsReached() ? int(Parts().ReachedDescTextId) : 0;
  return engine::FormatText(GetStr(reached > 0 ? reached : int(Parts().DescTextId)), progress.Left());
}

void EventPage::ExplainOnce(storage::StorageField<bool>& isExplained, ui::EnGuideType type, int text,
                            engine::Node& button) const {
  if (isExplained || Progress().total < 1) return;
  ui::CommonGuideHelper::StartGuide({.Type = type,
                                     .ResponseArea = &engine::RectTransform::Ensure(button),
                                     .ContentTxt = GetStr(text),
                                     .StartAct = [&isExplained] { isExplained = true; }});
}

void EventPage::OnCount(float value) {
  const EventProgress progress = Progress();
  const int reachedText = int(Parts().ReachedTextId);
  Parts().ProgressText->SetString(progress.IsReached() && reachedText > 0
                                      ? GetStr(reachedText)
                                      : engine::Format("{}/{}", int(value), progress.total));
  OnBarMoves();
}

}  // namespace activities
