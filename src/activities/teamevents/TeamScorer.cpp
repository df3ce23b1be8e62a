/*
 * Reads a team's members from the server's rows, in the order they come, and finds the player's
 * place among them.
 */
#include "activities/teamevents/TeamScorer.h"

#include <algorithm>

#include "engine/base/LooseFields.h"
#include "social/OwnUserId.h"

namespace activities {

std::vector<TeamScorer> TeamScorer::List(const engine::Json& rows) {
  std::vector<TeamScorer> list;
  for (const engine::Json& row : rows.Items()) {
    auto scorer = engine::ReadLoosely<TeamScorer>(row);
    scorer.Read(row);
    if (const engine::Json* status = row.Find("user_status")) engine::ReadLoosely(*status, scorer.status);
    // Only ever sets the flag: a row without "vip" keeps what Read and the fields gave.
    if (engine::ReadLoosely<bool>(row["vip"])) scorer.is_season_vip = true;
    if (!scorer.user_id.empty()) list.push_back(std::move(scorer));
  }
  return list;
}

bool TeamScorer::IsSelf() const { return user_id == social::OwnUserId(); }

int PlaceOfPlayer(const std::vector<TeamScorer>& scorers) {
  // The order of the list is the ranking: index 2 is place 3.
  const auto own = std::ranges::find_if(scorers, &TeamScorer::IsSelf);
  return own == scorers.end() ? 0 : int(own - scorers.begin()) + 1;
}

}  // namespace activities
