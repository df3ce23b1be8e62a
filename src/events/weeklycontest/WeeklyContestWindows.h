#pragma once
// What the player sees of the weekly contest: the list on the page with the boards, a part of it after a won level, and
// the podium at the end.
#include "activities/EventWindow.h"
#include "activities/ranks/RankedPlayers.h"
#include "events/weeklycontest/WeeklyContestActivityManager.h"
#include "home/banners/UICtrlBuffBanner.h"
#include "rewards/ui/PrizeBox.h"
#include "social/PlayerRow.h"

namespace events {

struct UIViewTabLeaderBoard_WeeklyContest : ui::UIViewBase {
  NODES(ClockRootTransform);
  BUTTONS(InfoBtn);
  TEXTS(Best_txt);  // of the weeks before
  LIST_OF(social::PlayerRow, Rows);
  LIST_OF(rewards::PrizeBox, Prizes);  // beside the first rows
};
class UICtrlTabLeaderBoard_WeeklyContest
    : public ui::UICtrlBase<UICtrlTabLeaderBoard_WeeklyContest, UIViewTabLeaderBoard_WeeklyContest,
                            ui::UICtrlBaseClock> {
  void RegisterEvent() override;
  void OnShow() override;
  bool TakesTaps() const override { return true; }
  bool AndroidBackPressed() override { return false; }
  void Refresh();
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
