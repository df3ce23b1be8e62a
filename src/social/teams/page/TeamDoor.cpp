/*
 * Leads the player into a team and out of it. EnterTeam checks in turn the unlock level, the
 * connection, his name and whether he already has a team, and the first obstacle decides what he
 * sees. ChangeTeam starts the joining itself, and AskToLeaveTeam starts the leaving after a yes.
 * Both run as tasks through TeamMembership and turn to the team page only once the change has
 * succeeded.
 */
#include "social/teams/page/TeamDoor.h"

#include "activities/achievements/UICtrlAchievementInfo.h"
#include "analytics/Report.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "home/HomepageManager.h"
#include "home/HomePages.h"
#include "social/boards/LeaderBoardManager.h"
#include "social/TeamManager.h"
#include "social/teams/M3UnionInfo.h"
#include "social/teams/page/UICtrlTeamChange.h"
#include "social/teams/page/UICtrlTeamChooseName.h"
#include "social/teams/TeamConnection.h"
#include "social/teams/TeamEvents.h"
#include "social/teams/TeamMembership.h"
#include "social/teams/TeamReports.h"
#include "social/WordFilter.h"
#include "ui/popups/UICtrlCommonConfirmTip.h"
#include "ui/popups/UICtrlCommonToast.h"

namespace social {
namespace {

using config::GameTable::GetStr;

// With what a running event would take from the player.
std::string WithWarning(std::string question) {
  const int warning = TeamEvents::All().WarningText();
  // A text id of 0 means that there is nothing to warn of, and the question stays as it is.
  return warning == 0 ? question : question + "\n\n" + GetStr(warning);
}

// From the boards, too, where his team has changed, and from the page of a player whose team he saw there.
void ShowTeamPage() {
  LeaderBoardManager::Instance().AskAnew();
  activities::UICtrlPlayerAchievementInfo::CloseUI();
  if (home::HomepageManager::Instance().CurTabTag() != home::EnTabTag::enTeam)
    core::EventDispatcher::Notify(home::event::OnTabPageChange, home::EnTabTag::enTeam);
}

// Team and origin are taken by value: the task goes on after its caller has returned, when
// references could point to nothing.
engine::Task<> Join(M3UnionItem team, std::string from) {
  const auto joined = co_await TeamMembership::Instance().Join(team, from);
  if (joined == TeamMembership::Joined::Yes) ShowTeamPage();
}

engine::Task<> Leave() {
  co_await TeamMembership::Instance().Quit();
  // Whether leaving worked is read from the team the player still has; if it failed, he stays
  // where he is.
  if (!M3UnionInfo::Instance().HasUnion()) ShowTeamPage();
}

}  // namespace

// Makes none of the checks of EnterTeam, so a caller must have been through them.
void ChangeTeam(const M3UnionItem& team, const std::string& from) { Join(team, from).Start(); }

void EnterTeam(const M3UnionItem& team, const std::string& from) {
  constexpr int kLockedText = 20988;
  if (!IsTeamUnlocked()) {
    ui::UICtrlCommonToast::OpenUI(engine::FormatText(GetStr(kLockedText), TeamOpenLevel()));
    return;
  }
  if (!CheckTeamConnection()) return ReportTeamNotJoined("network_error");
  if (!TeamManager::Instance().CheckUserHaveName()) {
    ReportTeamNotJoined("noname");
    // Once he has a name, EnterTeam starts again from the top, so the connection and his present
    // team are checked anew.
    UICtrlTeamChooseName::OpenUI({.then = [team, from] { EnterTeam(team, from); }, .from = "jointeam"});
  } else if (M3UnionInfo::Instance().HasUnion()) {
    UICtrlTeamChange::OpenUI({.team = team, .from = from});
  } else {
    ChangeTeam(team, from);
  }
}

void AskToLeaveTeam() {
  constexpr int kTitle = 917313, kQuestion = 917314, kYes = 917315;
  analytics::Report("Team_Leave_Show");
  ui::UICtrlCommonConfirmTip::OpenUI(
      {.Title = kTitle,
       .ContentStr = WithWarning(engine::FormatText(
           GetStr(kQuestion), WordFilter::WithoutMarkup(M3UnionInfo::Instance().team->clan_name))),
       .YesStrId = kYes,
       .YesAction = [] { Leave().Start(); }});
}

}  // namespace social
