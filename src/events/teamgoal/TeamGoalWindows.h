/*
 * Declares the windows of the team goal on top of shared templates: the page, the start window,
 * the result, the rules, the home icon and the chat banner. They keep no state of their own here
 * and ask TeamGVEActivityManager instead. Page and banner both have a GoalTrack and both listen
 * for opened chests.
 */
#pragma once
// What the player sees of the team's goal.
#include "activities/teamevents/TeamPages.h"
#include "activities/UICtrlActivityIcon.h"
#include "events/teamgoal/GoalTrack.h"

namespace events {

struct UIViewTeamGVEInfo : UIViewTeamPage {
  PARTS(GoalTrack, Track);
  TEXTS(Says_txt);
};
class UICtrlTeamGVEInfo : public TeamPageOf<UICtrlTeamGVEInfo, TeamGVEActivityManager, UIViewTeamGVEInfo> {
 public:
  void RegisterEvent() override;
  void OnOpenAnimationEnd() override;

 private:
  // Is called again when the opening animation ends, so it has to bear being run more than once
  // for one opening.
  void ShowStanding() override;
  void OnChestOpened(int goal, rewards::RewardList given);
};

// The event has begun: the team plays already, or the player still has to find one.
struct UIViewTeamGVEPoints : UIViewEventWindow {
  CLOSE_BUTTONS(BackBgBtn);
  BUTTONS(ContinueBtn);
  TEXTS(DescText, ContinueLabel);
};
// Serves both cases with the same button: OnShow picks the texts and the tap picks the way, by
// whether the player has a team.
class UICtrlTeamGVEPoints : public ui::UICtrlBase<UICtrlTeamGVEPoints, UIViewTeamGVEPoints, EventWindow> {
  void RegisterEvent() override;
  void OnShow() override;
};

class UICtrlTeamGVESettle : public TeamResultPageOf<UICtrlTeamGVESettle, TeamGVEActivityManager> {
  void ShowResult() override;
  void ReportClaim(bool hasPrizes) const override;
};

class UICtrlTeamGVEInstruction : public EventRulesOf<UICtrlTeamGVEInstruction> {};

class UICtrlIconTeamGVE : public UICtrlCollectingIcon<UICtrlIconTeamGVE, TeamGVEActivityManager> {
  void OnClickBtn() override;
};

// Over the team's chat.
struct UIViewGVETeamBanner : ui::UIViewBase {
  BUTTONS(BannerBtn);
  NODES(ClockRoot);
  PARTS(GoalTrack, Track);
};
class UICtrlGVETeamBanner
    : public ui::UICtrlBase<UICtrlGVETeamBanner, UIViewGVETeamBanner, ui::UICtrlBaseClock> {
  void RegisterEvent() override;
  void OnShow() override;
  bool TakesTaps() const override { return true; }
  // Gets the id of whichever activity changed and has to compare it with its own.
  void OnChanged(int activityId);
  void OnChestOpened(int goal, rewards::RewardList given);
};

}  // namespace events
