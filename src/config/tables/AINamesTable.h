/*
 * Keeps the whole table as one row, so the names form a list inside it, not rows.
 */
#pragma once
// Names for simulated players.
#include "config/Table.h"

namespace config {

struct AINamesTableData {
  std::vector<std::string> Names;
  static constexpr bool CountedLists = true;
  FIELDS(Names)
};
class AINamesTable : public SingleRowTable<AINamesTableData> {};

namespace GameTable {
inline config::AINamesTable AINamesTable;
}
}  // namespace config
