#pragma once
// What analytics hears of teams.
//
//   analytics::Report("Team_KickOut_Click", {{"member_identity", TeamRoleName()}});
#include <string>

#include "analytics/Report.h"

namespace social {

struct M3UnionItem;

std::string TeamRoleName();    // the player's own: "Leader", "Co_leader", "Member"
std::string TeamUserStatus();  // "inteam", "outteam"
analytics::Parameters TeamFacts(const M3UnionItem& team);                 // its picture, size, tag and so on
void ReportTeamJoined(const M3UnionItem& team, const std::string& from);  // the first one ever, too
void ReportTeamNotJoined(const std::string& why);                         // "team_full", "network_error"

}  // namespace social
