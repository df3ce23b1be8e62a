#pragma once
// The pass: a row for each task, with what is to be made in the middle, a prize for all on the left, and on the right
// that of the paid side.
#include "activities/merge/pass/MergePassManager.h"
#include "rewards/ui/PrizeBox.h"
#include "ui/core/GUIInfiniteScrollViewItem.h"
#include "ui/widgets/lists/GUIInfiniteScrollView.h"
#include "ui/widgets/progress/ProgressBar.h"

namespace activities {

struct MergePassCellView : ui::UIViewBase {
  IMAGES(taskItem);
  PARTS(ui::ProgressBar, progressBar);
  TEXTS(progressText);
  PARTS(rewards::PrizeBox, freePrize, vipPrize);
  BUTTONS(freeClaim, vipClaim);  // of what can be taken
  BUTTONS(vipLock);              // over the prize until it is paid for
  PARTS(engine::Animation, vipLockAnim);
};

class MergePassCell
    : public ui::UICtrlBase<MergePassCell, MergePassCellView, ui::GUIInfiniteScrollViewItemBase<>> {
 public:
  void RegisterEvent() override;
  void OnRefresh() override;
  void TryPlayProgressShowAnim();
  void ShowPrizes();
  void Unlock();  // the paid side was bought

 private:
  bool TakesTaps() const override { return true; }
  void OnBarMoves(float value);
  void ShowClaim(MergePassManager::Side side, bool isReady);
  void ShowPrize(MergePassManager::Side side);
  void Take(MergePassManager::Side side);
  MergePassTaskItem* Task() const;
  rewards::PrizeBox& PrizeOf(MergePassManager::Side side) const;
};

struct MergePassOpening {
  MergePassManager::OpenType type = MergePassManager::OpenType::Click;
  int popLevel = 0;  // of the task for which it comes by itself
};

struct UIViewMergePassMain : ui::UIViewBase {
  CLOSE_BUTTONS(CloseBtn, BackBgBtn);
  NODES(ClockRootTransform);
  BUTTONS(vipPurchaseBtn);
  TEXTS(priceTxt);
  NODES(vipBought);
  PARTS(ui::GUIInfiniteScrollView, scrollView);
};

class UICtrlMergePassMain : public ui::UICtrlBase<UICtrlMergePassMain, UIViewMergePassMain,
                                                  ui::Shows<MergePassOpening, ui::UICtrlBaseClock>>,
                            public ui::ICollectStandingTimeUI {
 public:
  void RegisterEvent() override;
  void OnShow() override;
  void OnOpenAnimationEnd() override;
  std::string EventName() const override { return "MergePass_Close"; }
  std::string PageFrom() const override;

 private:
  void ShowPaidSide();
  void OnWaresPurchased(shop::Ware ware, int gemsBefore);
  bool m_wasPaid = false;
  double m_shownAt = 0;
};

}  // namespace activities
