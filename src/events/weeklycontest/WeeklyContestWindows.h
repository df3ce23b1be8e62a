#pragma once
// What the player sees of the weekly contest: the list on the page with the boards, a part of it after a won level, and
// the podium at the end.
#include "activities/EventWindow.h"
#include "activities/ranks/RankBanner.h"
#include "events/weeklycontest/WeeklyContestActivityManager.h"
#include "home/banners/UICtrlBuffBanner.h"
#include "rewards/ui/PrizeBox.h"
#include "social/PlayerRow.h"
#include "ui/widgets/lists/RankedList.h"

namespace events {

struct WeeklyContestList {
  const RankedPlayers* all = nullptr;  // of the page that the row is on
};
struct UIViewWeeklyContestPlayer : ui::UIViewBase {
  PARTS(social::PlayerRow, Row);
  PARTS(rewards::PrizeBox, Prize);
};
class UICtrlWeeklyContestPlayer : public ui::UICtrlBase<UICtrlWeeklyContestPlayer, UIViewWeeklyContestPlayer,
                                                        ui::Shows<WeeklyContestList, ui::RankedRow>> {
 public:
  void RefreshWithOldIndex(int oldIndex) override;

 private:
  void OnRefresh() override;
  bool TakesTaps() const override { return true; }
};

struct UIViewTabLeaderBoard_WeeklyContest : ui::UIViewBase {
  NODES(ClockRootTransform);
  BUTTONS(InfoBtn);
  TEXTS(Best_txt);  // of the weeks before
  PARTS(ui::RankedList, List);
};
class UICtrlTabLeaderBoard_WeeklyContest
    : public ui::UICtrlBase<UICtrlTabLeaderBoard_WeeklyContest, UIViewTabLeaderBoard_WeeklyContest,
                            ui::UICtrlBaseClock> {
  void RegisterEvent() override;
  void OnShow() override;
  void Tick() override;
  bool TakesTaps() const override { return true; }
  bool AndroidBackPressed() override { return false; }
  void ShowClock();
  void LetNewListIn();
  void OnArrival(int seen);  // the place where he saw himself last
  void Refresh();
  void ShowRows();
  void ShowAtOwn();
  RankedPlayers m_list;
  bool m_isArriving = false;  // home's pages still move
};

class UICtrlWeeklyContestInstruction : public EventRulesOf<UICtrlWeeklyContestInstruction> {};

class UICtrlBuffBannerWeeklyContest : public ui::UICtrlBase<UICtrlBuffBannerWeeklyContest, UIViewRankBanner,
                                                            home::UICtrlBuffBannerActivityBase> {
  void OnShow() override;
};

class UICtrlWeeklyContestPodium : public ui::UICtrlBase<UICtrlWeeklyContestPodium, UIViewRankPodium> {
  void OnShow() override;
};

}  // namespace events
