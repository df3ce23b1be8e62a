#pragma once
// A level in the overview of the knock ball prizes: its number, its prize, and whether it has been passed.
#include "events/knockball/KnockBallTables.h"
#include "events/knockball/ui/KnockBallProgress.h"
#include "ui/core/GUIInfiniteScrollViewItem.h"

namespace events {

struct UIViewKnockBallRewardItem : ui::UIViewBase {
  TEXTS(LevelTxt_simple, LevelGreenTxt_simple);
  NODES(IconTrs, LockObj, GetMarkObj, EffectObj, ContentRoot);
  NODES(FirstObj, FirstFinished, LastObj, LastFinished, NotGet, AreadyGet);  // the line to its neighbours
};

class UICtrlKnockBallRewardItem : public ui::UICtrlBase<UICtrlKnockBallRewardItem, UIViewKnockBallRewardItem,
                                                        ui::GUIInfiniteScrollViewItemBase<>> {
 public:
  // The last level comes first.
  static int CellCount();
  static int LevelIndexToCellIndex(int levelIndex);
  void OnRefresh() override;

 private:
  void ShowLine(int cell, bool isPassed);
  engine::Ref<KnockBallProgressItem> m_rewardItem;
};

}  // namespace events
