#pragma once
// A book with its nine cards. The arrows, or a swipe, turn to the next one, and from the last to the first.
#include "cards/ui/UICtrlCollectCardsCardItem.h"
#include "rewards/ui/GUIRewardsDisplay.h"
#include "ui/core/UICtrlBase.h"
#include "ui/widgets/progress/ProgressBar.h"

namespace cards {

struct UIViewCollectCardsCardBook : ui::UIViewBase {
  CLOSE_BUTTONS(CloseBtn, BackBtn);
  BUTTONS(LastPageBtn, NextPageBtn);
  IMAGES(TitleBg, Cover);
  TEXTS(TitleTxt, CurrentPageTxt, ProgressTxt);
  PARTS(ui::ProgressBar, Progress);
  NODES(ProgressRootGo, CompleteRootGo, Page);
  LIST_OF(rewards::GUIRewardsDisplay, Rewards);
  LIST_OF(UICtrlCollectCardsCardItem, Cards);
};

class UICtrlCollectCardsCardBook
    : public ui::UICtrlBase<UICtrlCollectCardsCardBook, UIViewCollectCardsCardBook, ui::Shows<int>> {
 public:
  void RegisterEvent() override;
  void OnShow() override { Refresh(); }

 private:
  void Refresh();
  void ShowPrize(int bundleId);
  void OnDrag(engine::PointerEvent event);
  void OnDragEnds(engine::PointerEvent event);
  float DraggedBy(const engine::PointerEvent& event) const;  // to the right
  void TurnTowards(int side);
  engine::Task<> Turn(int by, engine::CancelToken shown);
  bool m_isTurning = false;
};

}  // namespace cards
