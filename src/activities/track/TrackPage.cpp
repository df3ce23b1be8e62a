/*
 * Draws a track of prizes from one TrackState, taken once per show: the figure, the stage marks,
 * the way to the next prize and the clock. The play button hands over to the homepage's level
 * button.
 */
#include "activities/track/TrackPage.h"

#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "home/HomepageManager.h"

namespace activities {
namespace {

constexpr int kStageText = 23979;  // "Stage {0}"

std::string Text(int id, int number) {
  return engine::FormatText(config::GameTable::GetStr(id), std::to_string(number));
}

void ShowStage(const TrackStageMark& mark, int number, TrackStageState state) {
  const std::string text = Text(kStageText, number);
  for (const auto* label : {&mark.stageText_green, &mark.stageText_yellow}) (*label)->SetString(text);
  mark.stateHandler->ChangeState(state);
}

}  // namespace

void TrackPage::RegisterEvent() {
  AddUIClickEvent(Parts().playBtn,
                  [this] { Answer([] { home::HomepageManager::Instance().ClickLevelBtn(); }); });
}

void TrackPage::OnShow() {
  const UIViewTrackPage& parts = Parts();
  const TrackState track = Track();
  if (track.chestLevel > 0) parts.dogSpine->SetSkin(std::to_string(track.chestLevel));
  // Goes by the marks of the template, not by the stages: with two stages and three marks the
  // third is hidden, and a fourth stage would have no mark.
  for (size_t i = 0; i < parts.stageList.size(); ++i) {
    const bool isThere = i < track.stages.size();
    parts.stageList[i]->Root()->SetActive(isThere);
    if (isThere) ShowStage(*parts.stageList[i], int(i) + 1, track.stages[i]);
  }
  // At 3 of 10 the bar stands at 0.3 and the text below says 7 more. A total of 0 gives an empty
  // bar instead of a division by zero.
  parts.progressBar->SetValue(track.total > 0 ? float(track.cur) / float(track.total) : 0, true);
  parts.progressText->SetString(engine::Format("{}/{}", track.cur, track.total));
  parts.progressDescText->SetString(Text(int(parts.progressDescTextId), track.total - track.cur));
  if (track.remainTime >= 0 && parts.ClockRootTransform)
    InitCommonClock(parts.ClockRootTransform.Get(), track.remainTime, "CommonActivityClock");
}

}  // namespace activities
