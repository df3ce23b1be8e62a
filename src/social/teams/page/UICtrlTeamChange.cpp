/*
 * Asks a player who is in a team whether to swap it for another, showing both and, where a running
 * event makes leaving costly, a warning. Yes leads on to ChangeTeam with the team and origin the
 * card was opened with.
 */
#include "social/teams/page/UICtrlTeamChange.h"

#include "analytics/Report.h"
#include "core/utils/Objects.h"
#include "social/teams/M3UnionInfo.h"
#include "social/teams/page/TeamDoor.h"
#include "social/teams/TeamConnection.h"
#include "social/teams/TeamEvents.h"
#include "social/teams/TeamIcons.h"
#include "social/teams/TeamMembership.h"

namespace social {

void UICtrlTeamChange::RegisterEvent() {
  AddUIClickEvent(uiview->Yes_btn, [this] {
    // If the new team wouldn't take him, the card stays open and the old team isn't left.
    if (!TeamMembership::Instance().WouldTake(m_data.team)) return;
    Answer([team = m_data.team, from = m_data.from] { ChangeTeam(team, from); });
  });
}

void UICtrlTeamChange::OnShow() {
  analytics::Report("Team_Change_Show", {{"page_from", m_data.from}});
  const M3UnionItem& current = *M3UnionInfo::Instance().team;
  ShowTeamBadge(uiview->CurrentTeam_img, current.icon);
  ShowTeamBadge(uiview->NewTeam_img, m_data.team.icon);
  uiview->CurrentTeam_txt_simple->SetString(current.clan_name);
  uiview->NewTeam_txt_simple->SetString(m_data.team.clan_name);
  // A text id above 0 is a warning to show; otherwise the whole hint is hidden.
  const int warning = TeamEvents::All().WarningText();
  uiview->GvgQuitTips_obj.SetActive(warning > 0);
  if (warning > 0) uiview->Description_text->SetString(warning);
}

}  // namespace social
