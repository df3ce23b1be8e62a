#pragma once
// What the player sees of the levels that follow the last one: the page with which a round begins, and the
// contest with its cups, gifts and ranks.
#include "events/infinite/InfiniteLevelsManager.h"
#include "social/PlayerRow.h"
#include "ui/core/GUIInfiniteScrollViewItem.h"
#include "ui/widgets/lists/GUIInfiniteScrollView.h"
#include "ui/widgets/progress/ProgressBar.h"

namespace events {

void ShowInfiniteLevelRewards(rewards::RewardList rewards);  // that were given, at home; nothing for none

struct UIViewInfiniteLevelBegin : ui::UIViewBase {
  CLOSE_BUTTONS(BlackBack, ContinueBtn_btn);
};
class UICtrlInfiniteLevelBegin : public ui::UICtrlBase<UICtrlInfiniteLevelBegin, UIViewInfiniteLevelBegin> {
  void OnEnd() override;
};

// Cups that a level has brought, on their way to the button of the contest.
struct InfiniteLevelAnimData {
  int cups = 0;
};
struct UIViewInfiniteLevelAnim : ui::UIViewBase {
  TEXTS(Count_txt);
  LIST_OF(engine::Node, Items, 10);
};
class UICtrlInfiniteLevelAnim : public ui::UICtrlBase<UICtrlInfiniteLevelAnim, UIViewInfiniteLevelAnim,
                                                      ui::Shows<InfiniteLevelAnimData>> {
  void OnShow() override;
  engine::Task<> FlyCups(engine::CancelToken);
};

// A finer cup from now on.
struct UIViewInfiniteLevelUpgrade : ui::UIViewBase {
  CLOSE_BUTTONS(BlackBack);
  IMAGES(IconImage);
};
class UICtrlInfiniteLevelUpgrade
    : public ui::UICtrlBase<UICtrlInfiniteLevelUpgrade, UIViewInfiniteLevelUpgrade> {
  void OnShow() override;
};

struct UIViewInfiniteLevelContestItem : ui::UIViewBase {
  PARTS(social::PlayerRow, Row);
};
class UICtrlInfiniteLevelContestItem
    : public ui::UICtrlBase<UICtrlInfiniteLevelContestItem, UIViewInfiniteLevelContestItem,
                            ui::GUIInfiniteScrollViewItemBase<>> {
  void OnRefresh() override;
};

struct UIViewInfiniteLevelContest : ui::UIViewBase {
  CLOSE_BUTTONS(BlackBack, CloseBtn);
  BUTTONS(GiftBtn);
  IMAGES(Cup);
  TEXTS(Cups_txt, Progress_txt);
  NODES(ClockRoot, Alone);
  PARTS(ui::ProgressBar, Progress);
  PARTS(ui::GUIInfiniteScrollView, Slider);
};
class UICtrlInfiniteLevelContest
    : public ui::UICtrlBase<UICtrlInfiniteLevelContest, UIViewInfiniteLevelContest, ui::UICtrlBaseClock> {
  void RegisterEvent() override;
  void InitCtrl() override;
  void OnShow() override;
  void OnOpenAnimationEnd() override;
  void OnEnd() override;
  void ShowGroup();
  void ShowStep(int cups);
  rewards::RewardList m_won;
  bool m_isUpgraded = false;
};

}  // namespace events
