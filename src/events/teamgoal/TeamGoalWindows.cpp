/*
 * Draws the team goal's windows from the TeamGoal() singleton and hands taps back to it. The
 * event's page starts from the score and place seen last and moves to the current ones once it has
 * come in. The start window leads either to a level or to the team tab, and the banner over the
 * chat shows the same bar. An opened chest reaches page and banner through one event, and the
 * banner holds back while the page is active.
 */
#include "events/teamgoal/TeamGoalWindows.h"

#include "home/HomepageManager.h"
#include "home/HomePages.h"
#include "player/User.h"
#include "social/teams/M3UnionInfo.h"

namespace events {

using core::EventDispatcher;
using engine::On;

// ---------------------------------------------------------------- its page

void UICtrlTeamGVEInfo::RegisterEvent() {
  TeamPageOf::RegisterEvent();
  uiview->Scorers->ReportedAs = "TeamTreasure";
  AddEvent(event::OnCliamRewardSuccess, On<&UICtrlTeamGVEInfo::OnChestOpened>(this));
  AddUIClickEvent(uiview->InfoBtn, [] {
    TeamGoal().Report("TeamTreasure_Help_Click");
    UICtrlTeamGVEInstruction::OpenUI();
  });
}

// What has changed since the player looked last moves before his eyes, once the page stands.
void UICtrlTeamGVEInfo::ShowStanding() {
  constexpr int kBarredText = 918211, kNothingDoneText = 918212, kUsualText = 918210;
  // Until the page has come in, the old standing is merely read; after that TakeSeen hands it over
  // and keeps the current one. With 40 seen and 55 reached, a call during the opening shows 40,
  // the call after it moves from 40 to 55, and a later one starts from 55. Taking it too early
  // would lose the movement.
  const auto seen = HasComeIn() ? TeamGoal().TakeSeen() : TeamGoal().Seen();
  // Being barred goes before having done nothing, so a barred player with a total of 0 reads the
  // barred text.
  uiview->Says_txt->SetString(TeamGoal().IsBarred()    ? kBarredText
                              : TeamGoal().Total() < 1 ? kNothingDoneText
                                                       : kUsualText);
  uiview->Track->Show(seen.score);
  ShowScorers(TeamGoal().Rows());
  if (!HasComeIn()) return;
  uiview->Track->MoveTo(TeamGoal().Progress().clan_score);
  uiview->Scorers->Climb(seen.place);
}

void UICtrlTeamGVEInfo::OnOpenAnimationEnd() {
  TeamPageOf::OnOpenAnimationEnd();
  TeamGoal().OnStartShown();  // whoever has seen it needs no introduction
  TeamGoal().Report("TeamTreasure_Being_Show", {{"page_from", CameFrom()}});
  ShowStanding();
}

void UICtrlTeamGVEInfo::OnChestOpened(int goal, rewards::RewardList given) {
  uiview->Track->Open(goal, given, Alive());
}

// ---------------------------------------------------------------- it has begun

void UICtrlTeamGVEPoints::RegisterEvent() {
  AddUIClickEvent(uiview->ContinueBtn, [this] {
    // Looked up at the tap and copied into the answer, so the report and the place the player is
    // led to agree.
    const bool hasTeam = social::M3UnionInfo::Instance().HasUnion();
    TeamGoal().Report(hasTeam ? "TeamTreasure_Open_PlayClick" : "TeamTreasure_Join_Click");
    Answer([hasTeam] {
      if (hasTeam) return home::HomepageManager::Instance().ClickLevelBtn();
      EventDispatcher::Notify(home::event::OnTabPageChange, home::EnTabTag::enTeam);
    });
  });
}

void UICtrlTeamGVEPoints::OnShow() {
  constexpr int kPlayDesc = 21144, kJoinDesc = 21143, kPlayText = 10075, kJoinText = 20993;
  const bool hasTeam = social::M3UnionInfo::Instance().HasUnion();
  uiview->DescText->SetString(hasTeam ? kPlayDesc : kJoinDesc);
  uiview->ContinueLabel->SetString(hasTeam ? kPlayText : kJoinText);
  ShowClock(TeamGoal().RemainTime());
  // Without a team the source comes from the loop count instead of CameFrom(): 2 gives
  // "NoOpenIcon", 1 gives "NoOpenGuide".
  const char* withoutTeam = player::User::Instance().UnionGVESelfLoop > 1 ? "NoOpenIcon" : "NoOpenGuide";
  TeamGoal().Report(hasTeam ? "TeamTreasure_Open_Show" : "TeamTreasure_Join_Show",
                    {{"teamtreasure_page_from", hasTeam ? CameFrom() : withoutTeam}});
  TeamGoal().OnStartShown();
}

// ---------------------------------------------------------------- the end

void UICtrlTeamGVESettle::ShowResult() { TeamGoal().Report("TeamTreasure_Finish_Show"); }
void UICtrlTeamGVESettle::ReportClaim(bool /*hasPrizes*/) const {
  TeamGoal().Report("TeamTreasure_Finish_Cliam_Click");
}

// ---------------------------------------------------------------- at home

void UICtrlIconTeamGVE::OnClickBtn() {
  TeamGoal().Report("TeamTreasure_IconClick");
  // Whoever hasn't joined gets the start window, which has texts for players with and without a
  // team.
  if (TeamGoal().IsJoined()) return TeamGoal().OpenPageOnTap();
  UICtrlTeamGVEPoints::OpenUI();
}

// ---------------------------------------------------------------- over the chat

void UICtrlGVETeamBanner::RegisterEvent() {
  AddEvent(activities::event::OnTeamEventChanged, On<&UICtrlGVETeamBanner::OnChanged>(this));
  AddEvent(event::OnCliamRewardSuccess, On<&UICtrlGVETeamBanner::OnChestOpened>(this));
  AddUIClickEvent(uiview->BannerBtn, [] {
    EventDispatcher::Notify(home::event::OnTabPageChange, home::EnTabTag::enHome);
    // The tab changes in any case, but the page needs a running event.
    if (TeamGoal().IsRunning()) TeamGoal().OpenPageOnTap("popup_team");
  });
}

void UICtrlGVETeamBanner::OnShow() {
  InitCommonClock(uiview->ClockRoot.Get(), TeamGoal().RemainTime(), "CommonActivityClock");
  // Shows what is known already, so the bar needn't wait for Refresh; later changes come through
  // OnChanged.
  uiview->Track->Show(TeamGoal().Progress().clan_score);
  TeamGoal().Refresh();
}

void UICtrlGVETeamBanner::OnChanged(int activityId) {
  // The event carries an activity's id, so changes of other activities are passed over.
  if (activityId == TeamGoal().Def.ActivityID) uiview->Track->Show(TeamGoal().Progress().clan_score);
}

// Unless the event's page shows it, or home.
void UICtrlGVETeamBanner::OnChestOpened(int goal, rewards::RewardList given) {
  const UICtrlTeamGVEInfo* page = UICtrlTeamGVEInfo::UICtrl();
  // A page that exists but isn't active doesn't count, so the banner may still play the chest.
  const bool isOnPage = page && page->IsActive();
  if (!isOnPage && GoalTrack::IsInSight()) uiview->Track->Open(goal, given, Alive());
}

}  // namespace events
