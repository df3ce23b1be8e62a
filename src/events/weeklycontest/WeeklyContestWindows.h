#pragma once
// What the player sees of the weekly contest: the list on the page with the boards, a part of it after a won level, and
// the podium at the end.
#include "activities/EventWindow.h"
#include "events/weeklycontest/WeeklyContestActivityManager.h"
#include "home/banners/UICtrlBuffBanner.h"
#include "rewards/ui/PrizeBox.h"
#include "social/PlayerRow.h"

namespace events {

struct UIViewTabLeaderBoard_WeeklyContest : ui::UIViewBase {
  NODES(ClockRootTransform);
  BUTTONS(InfoBtn);
  TEXTS(Best_txt);  // of the weeks before
  LIST_OF(social::PlayerRow, Rows, 10);
  LIST_OF(rewards::PrizeBox, Prizes, 3);  // beside the first rows
};
class UICtrlTabLeaderBoard_WeeklyContest
    : public ui::UICtrlBase<UICtrlTabLeaderBoard_WeeklyContest, UIViewTabLeaderBoard_WeeklyContest,
                            ui::UICtrlBaseClock> {
  void RegisterEvent() override;
  void OnShow() override;
  void OnEnd() override;
  bool TakesTaps() const override { return true; }
  bool AndroidBackPressed() override { return false; }
  void Refresh();
};

class UICtrlWeeklyContestInstruction : public EventRulesOf<UICtrlWeeklyContestInstruction> {};

struct UIWeeklyContestPlayer : ui::PartGroup {
  NODES(HeadRoot, SelfGround);
  TEXTS(Rank_txt, Score_txt);
  PARTS(home::UIItemName, NameItem);
  void Show(const WeeklyContestPlayerRankInfo& player);

 private:
  engine::Ref<home::UIItemCommonHead> m_head;
};

struct UIViewBuffBannerWeeklyContest : ui::UIViewBase {
  TEXTS(Says_txt);
  LIST_OF(UIWeeklyContestPlayer, Players, 3);  // who is before the player, he, and who is behind him
};
class UICtrlBuffBannerWeeklyContest
    : public ui::UICtrlBase<UICtrlBuffBannerWeeklyContest, UIViewBuffBannerWeeklyContest,
                            home::UICtrlBuffBannerActivityBase> {
  void OnShow() override;
};

struct UIViewWeeklyContestPodium : ui::UIViewBase {
  CLOSE_BUTTONS(ContinueBtn, BlackBackBtn);
  LIST_OF(UIWeeklyContestPlayer, Players, 3);  // the first three
  TEXTS(Says_txt);
};
class UICtrlWeeklyContestPodium
    : public ui::UICtrlBase<UICtrlWeeklyContestPodium, UIViewWeeklyContestPodium> {
  void OnShow() override;
};

}  // namespace events
