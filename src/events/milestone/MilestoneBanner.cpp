/*
 * Shows the next milestone's gift, the levels left and a bar. OnShow starts one level short and
 * lets the bar run up, and the number follows when the bar arrives.
 */
#include "events/milestone/MilestoneBanner.h"

#include "assets/AssetManager.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "events/milestone/MilestoneManager.h"

namespace events {

constexpr int kLevelsToGoText = 23978, kReachedText = 24170;

// The last level is counted before the player's eyes.
void UICtrlBuffBannerMilestone::OnShow() {
  const EventProgress track = MilestoneManager::Instance().Progress();
  // With 3 of 5 levels passed, the banner starts at 2/5, ends at 3/5 and says 2 are left. At 0
  // there is no step back.
  const int before = std::max(track.cur - 1, 0), left = track.total - track.cur;
  uiview->gift->sprite =
      assets::AssetManager::LoadSprite(engine::Format("ui_milestone_gift{}", track.figure));
  uiview->progressDescText->SetString(
      left < 1 ? config::GameTable::GetStr(kReachedText)
               : engine::FormatText(config::GameTable::GetStr(kLevelsToGoText), std::to_string(left)));
  ShowCount(before, track.total);
  // A total of 0 would leave the bar without a range, so it is at least 1.
  uiview->progressBar->SetValueRange({0, float(std::max(track.total, 1))});
  uiview->progressBar->SetValue(float(before), true);
  uiview->progressBar->SetValueByTween(
      float(track.cur), true, [this, cur = track.cur, total = track.total] { ShowCount(cur, total); });
}

void UICtrlBuffBannerMilestone::ShowCount(int levels, int total) {
  uiview->progressText->SetString(engine::Format("{}/{}", levels, total));
}

}  // namespace events
