/*
 * Turns the player's role and a team's data into the names and parameters that analytics gets.
 */
#include "social/teams/TeamReports.h"

#include "analytics/Report.h"
#include "player/User.h"
#include "social/teams/M3UnionInfo.h"

namespace social {

std::string TeamRoleName() {
  const M3UnionInfo& info = M3UnionInfo::Instance();
  // The leader is tested first, so IsInCharge only has to tell a co-leader from a member.
  return info.IsChairman() ? "Leader" : info.IsInCharge() ? "Co_leader" : "Member";
}

std::string TeamUserStatus() { return M3UnionInfo::Instance().HasUnion() ? "inteam" : "outteam"; }

analytics::Parameters TeamFacts(const M3UnionItem& team) {
  return {{"team_picture", "teamicon_" + team.icon},
          {"team_numbers", std::to_string(team.members)},
          {"team_tag", team.tag},
          {"team_score", std::to_string(team.score)},
          {"weekly_helps", std::to_string(team.help_number_weekly)}};
}

void ReportTeamJoined(const M3UnionItem& team, const std::string& from) {
  // The flag is set along with the report, so Team_First_Join goes out once, while Team_Join below
  // follows at every joining, the first included.
  if (!player::User::Instance().TeamHaveBeenJoinTeam) {
    player::User::Instance().TeamHaveBeenJoinTeam = true;
    analytics::Report("Team_First_Join",
                      {{"team_members", std::to_string(team.members)}, {"join_from", from}});
  }
  analytics::Parameters parameters = TeamFacts(team);
  // Put in front, so join_from precedes the team's facts.
  parameters.insert(parameters.begin(), {"join_from", from});
  analytics::Report("Team_Join", parameters);
}

void ReportTeamNotJoined(const std::string& why) {
  analytics::Report("Team_Join_Fail", {{"fail_reason", why}});
}

}  // namespace social
