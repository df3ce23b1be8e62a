/*
 * Draws the page of a level buff from what its manager reports: a full bar when the buff is earned
 * or running, else a bar that starts at the count last shown and moves to the present one once the
 * window has opened. LastShowProgress in the manager links the two steps, as OnShow reads it and
 * OnOpenAnimationEnd overwrites it. While the bar moves, OnCount keeps the text beside it in step.
 */
#include "activities/buffs/BuffPage.h"

#include "app/device/VibrateManager.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "ui/guides/CommonGuideHelper.h"

namespace activities {

constexpr int kReadyText = 24375;

void BuffPage::RegisterEvent() {
  Parts().ProgressBar->onValueChanged.Add(engine::On<&BuffPage::OnCount>(this));
}

// The bar counts on while the page leaves the picture.
void BuffPage::OnEnd() {
  if (View()) Parts().ProgressBar->onValueChanged.Remove(engine::On<&BuffPage::OnCount>(this));
}

// Progress is never below 0, so a buff that needs no levels after its target counts as ready at
// once.
bool BuffPage::IsReady() const {
  return Buff().IsBuffActive() || Buff().GetProgress() >= Buff().GetActivationLevelNum();
}

void BuffPage::OnShow() {
  const double buffTime = Buff().GetBuffRemainTime();
  InitCommonClock(Parts().ClockRootTransform.Get(), buffTime > 0 ? buffTime : Buff().RemainTime(),
                  "Clock_New_Red");
  const int needed = Buff().GetActivationLevelNum();
  if (IsReady()) {
    Parts().ProgressBar->SetValueRange({0, 1});
    Parts().ProgressBar->SetValue(1, false);
    Parts().ProgressText->SetString(config::GameTable::GetStr(kReadyText));
    Parts().DescText->SetString(TextWhenReady());
  } else {
    Parts().ProgressBar->SetValueRange({0, float(needed)});
    Parts().ProgressBar->SetValue(float(Buff().LastShowProgress), false);
    // Called directly so that the text has its starting count even if the bar reports no change.
    OnCount(float(Buff().LastShowProgress));
    Parts().DescText->SetString(TextOnTheWay(needed - Buff().GetProgress()));
  }
  OnBarMoves();
}

void BuffPage::OnOpenAnimationEnd() {
  const int progress = Buff().GetProgress();
  // The exchange stores the new count and compares the old one: 3 shown and 5 passed gives 3 < 5,
  // so the bar moves. It is stored before the early return, so that levels aren't counted twice.
  const bool isNew = std::exchange(Buff().LastShowProgress, progress) < progress;
  if (!isNew || IsReady()) return;
  app::VibrateManager::Instance().TriggerVibrate(app::VibrateScene::OneShotProgress);
  Parts().ProgressBar->SetValueByTween(float(progress), true);
}

void BuffPage::ExplainOnce(storage::StorageField<bool>& isExplained, ui::EnGuideType type, int text,
                           engine::Node& button) const {
  // Without levels to pass it returns before the flag is set, so the guide can still come in a
  // later run.
  if (isExplained || Buff().GetActivationLevelNum() < 1) return;
  isExplained = true;
  ui::CommonGuideHelper::StartGuide({.Type = type,
                                     .ResponseArea = &engine::RectTransform::Ensure(button),
                                     .ContentTxt = config::GameTable::GetStr(text)});
}

void BuffPage::OnCount(float levels) {
  Parts().ProgressText->SetString(engine::Format("{}/{}", int(levels), Buff().GetActivationLevelNum()));
  OnBarMoves();
}

}  // namespace activities
