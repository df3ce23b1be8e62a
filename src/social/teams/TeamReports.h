#pragma once
// What analytics hears of teams.
//
//   TeamReport("Team_KickOut_Click", {{"member_identity", TeamRoleName()}});
#include <string>

#include "player/PlayerServices.h"

namespace social {

struct M3UnionItem;

inline void TeamReport(std::string_view event, const player::PlayerServices::Parameters& parameters = {}) {
  player::PlayerServices::Current().Report(event, parameters);
}
std::string TeamRoleName();  // the player's own: "Leader", "Co_leader", "Member"
player::PlayerServices::Parameters TeamFacts(const M3UnionItem& team);    // its picture, size, tag and so on
void ReportTeamJoined(const M3UnionItem& team, const std::string& from);  // the first one ever, too

}  // namespace social
