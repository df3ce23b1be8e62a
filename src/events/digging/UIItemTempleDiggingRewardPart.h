#pragma once
// The boxes of all chambers, beside each other over a bar that fills; the last one is the largest.
#include "events/digging/TempleDiggingTables.h"
#include "rewards/ui/PrizeBox.h"
#include "ui/core/UIList.h"
#include "ui/widgets/progress/ProgressBar.h"

namespace events {

class UIItemTempleDiggingRewardPart : public ui::UIItemBase {
 public:
  // `current` is the stage that is being dug, from 1 on; one beyond the last: all are done.
  void ShowRewardList(const std::vector<const TempleDiggingMapTableData*>& stages, int current);
  void MoveTo(int current);  // before the player's eyes
  engine::Task<> OpenBox(int stage, rewards::RewardList given, engine::CancelToken shown);

  PARTS(ui::UIList, RewardList);
  PARTS(ui::ProgressBar, ProgressBar);
  NODES(SelectorRoot);  // under the current one

 private:
  float PlaceOf(int stage) const;
  int m_stages = 1;
};

}  // namespace events
