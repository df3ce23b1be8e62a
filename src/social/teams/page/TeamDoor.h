#pragma once
// All ways into a team, and out of it. A player without a name is asked for one first; one with a team, whether to
// leave that.
//
//   EnterTeam(team, "team_search");
#include <string>

namespace social {

struct M3UnionItem;

void EnterTeam(const M3UnionItem& team, const std::string& from);
void ChangeTeam(const M3UnionItem& team, const std::string& from);  // was asked, and agreed
void AskToLeaveTeam();

}  // namespace social
