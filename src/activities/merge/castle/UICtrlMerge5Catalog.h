#pragma once
// The book of the castle: all that can be built, chain by chain. What was made for the first time has a prize there, and
// the full book one more.
#include "activities/merge/castle/Merge5ActivityManager.h"
#include "rewards/ui/GUIRewardsDisplay.h"
#include "ui/core/UIList.h"
#include "ui/widgets/progress/ProgressBar.h"

namespace activities {

class Merge5CatalogCellGrid : public ui::UIItemBase {
 public:
  void Show(int itemId);
  IMAGES(icon);
  NODES(lockObj, rewardObj);
  BUTTONS(claimBtn);

 private:
  void OnCreated() override;
  void OnClaimBtn();
  int m_item = 0;
};

struct UIViewMerge5Catalog : ui::UIViewBase {
  CLOSE_BUTTONS(closeBtn, BackBgBtn);
  PARTS(ui::UIList, Main, Sub, Feed);  // as CatalogShowTypes
  PARTS(ui::ProgressBar, progressBar);
  TEXTS(progressText);
  PARTS(rewards::GUIRewardsDisplay, finishReward);
};

class UICtrlMerge5Catalog : public ui::UICtrlBase<UICtrlMerge5Catalog, UIViewMerge5Catalog> {
  void RegisterEvent() override;
  void OnShow() override;
  void OnOpenAnimationEnd() override;
  void Refresh();
};

}  // namespace activities
