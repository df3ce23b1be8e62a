/*
 * Picks the rows of one set of chambers out of the map table by going through all rows.
 */
#include "events/digging/TempleDiggingTables.h"

#include <algorithm>

namespace events {

// If two rows share stage and set, the first one counts.
const TempleDiggingMapTableData* TempleDiggingMapTable::GetTempleDiggingMapCfgByStage(int stage,
                                                                                      int configId) const {
  const auto found = std::ranges::find_if(
      Rows(), [=](const auto& row) { return row.Stage == stage && row.ConfigID == configId; });
  return found == Rows().end() ? nullptr : &*found;
}

// Keeps the table's order, without sorting by stage; the pointers lead into the table's own rows.
std::vector<const TempleDiggingMapTableData*> TempleDiggingMapTable::GetTreasureCfgLst(int configId) const {
  std::vector<const TempleDiggingMapTableData*> stages;
  for (const auto& row : Rows()) {
    if (row.ConfigID == configId) stages.push_back(&row);
  }
  return stages;
}

}  // namespace events
