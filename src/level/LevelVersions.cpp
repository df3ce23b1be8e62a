/*
 * Gives each level under trial one of its group's versions and keeps the choice in the player's
 * rows. Loading the table leads to the choosing, which goes through the groups first and then
 * resets rows that no group names. A stored choice is kept while the group's fingerprint, made of
 * the number and the sum of its level ids, still fits.
 */
#include "level/LevelVersions.h"

#include <algorithm>
#include <numeric>
#include <set>

#include "config/GameTable.h"
#include "config/tables/LevelTables.h"
#include "core/utils/Random.h"
#include "player/User.h"

namespace level {
namespace {

using config::CMSTestGroup;
using db::SqlCMSTestTableData;

// Each choice names a version for each level.
bool IsWhole(const CMSTestGroup& group) {
  // Choose relies on this: it draws among the choices and indexes each by the level's position.
  return !group.LevelIds.empty() && !group.PacketIds.empty() &&
         std::ranges::all_of(group.PacketIds,
                             [&](const auto& choice) { return choice.size() == group.LevelIds.size(); });
}

void Choose(const CMSTestGroup& group, db::Rows<SqlCMSTestTableData>& chosen) {
  // One draw serves the whole group, so levels without a valid row get the same choice.
  const int choices = int(group.PacketIds.size()), drawn = core::Utils::RandomRange(0, choices);
  const int levels = 2 * int(group.LevelIds.size());  // stored so from the first version on
  const int sum = std::accumulate(group.LevelIds.begin(), group.LevelIds.end(), 0);
  for (size_t i = 0; i < group.LevelIds.size(); ++i) {
    const SqlCMSTestTableData& row = chosen[group.LevelIds[i]];
    // For levels 5, 8 and 9 a row must hold 6 and 22, and an index that the table still has.
    const bool stands = row.LevelIdCount == levels && row.KeyIdTotalValue == sum && row.RandomIndex >= 0 &&
                        row.RandomIndex < choices;
    const int choice = stands ? row.RandomIndex : drawn;
    const int packet = group.PacketIds[size_t(choice)][i];
    // A changed packet is written anew under the old choice; an unchanged row isn't edited.
    if (stands && row.PacketId == packet) continue;
    chosen.Edit(group.LevelIds[i]) = {.Id = group.LevelIds[i],
                                      .PacketId = packet,
                                      .RandomIndex = choice,
                                      .LevelIdCount = levels,
                                      .KeyIdTotalValue = sum};
  }
}

}  // namespace

// Levels that aren't tried out any more are the usual ones again.
void ChooseLevelVersions() {
  db::Rows<SqlCMSTestTableData>& chosen = player::User::Instance().Packets;
  std::set<int> tried;
  for (const CMSTestGroup& group : config::GameTable::CMSTestTableAsset.Lookup().m_config) {
    // Noted before the check, so an incomplete group leaves its players' rows as they are.
    tried.insert(group.LevelIds.begin(), group.LevelIds.end());
    if (IsWhole(group)) Choose(group, chosen);
  }
  // Walks a copy, since Edit works on the rows themselves.
  for (const SqlCMSTestTableData& row : std::vector(chosen.All())) {
    if (row.RandomIndex >= 0 && !tried.contains(row.Id)) chosen.Edit(row.Id) = {.Id = row.Id};
  }
}

void LoadLevelVersions() {
  // If the table can't be loaded, the stored choices stay.
  if (config::GameTable::LoadCMSConfigTable()) ChooseLevelVersions();
}

}  // namespace level
