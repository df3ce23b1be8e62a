#pragma once
// Leads from home to the ranks of the endless levels: the player's own, the time that is left, gifts that
// wait. After a level it shows the old rank until what was won has flown there.
#include "ui/core/UIItemBase.h"
#include "ui/widgets/HotfixController.h"
#include "ui/widgets/progress/CommonActivityClock.h"

namespace home {

class UIItemInfiniteLevelBtn : public ui::UIItemBase {
 public:
  BUTTONS(InfiniteLevelBtn);
  TEXTS(InfiniteLevelRank_txt_simple);
  PARTS(ui::CommonActivityClock, InfiniteLevelClock);
  PARTS(ui::HotfixController, InfiniteLevelHtc);
  NODES(InfiniteLevelRewardCountRoot);
  TEXTS(InfiniteLevelRewardCount_txt);
  PARTS(engine::RectTransform, InfiniteLevelBtnEffAttachPoint_rect);

  void OnCreated() override;
  void Render();

 private:
  void OnClickInfiniteLevelContestBtn();
  void OnRankChange();
  void OnCollectOne();
  void OnCollectAnimEnd();
  void RefreshInfiniteLevelRewardCount();
  void PrepareInfiniteLevelBtnGuide();
  void ShowRank();
};

}  // namespace home
