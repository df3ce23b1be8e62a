/*
 * Logs an error when an id has no row, yet still returns null, so the caller has to check.
 */
#include "config/tables/VibrateTable.h"

#include "core/DebugView.h"

namespace config {

const VibrateData* VibrateTable::Lookup(int id) const {
  const VibrateData* row = Table::Lookup(id);
  if (!row) {
    core::DebugView::Assert("poster vibrationeffectionids is not exist in vibrate table, id is " +
                            std::to_string(id));
  }
  return row;
}

}  // namespace config
