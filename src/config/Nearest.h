#pragma once
// Remote settings are the same for all versions, and may name a group or a step of a table that only newer ones have.
// Then the nearest one is meant that there is:
//
//   group = config::Nearest(Rows(), &MergePassTableData::groupId, group);
#include <algorithm>
#include <vector>

namespace config {

template <class Row>
int Nearest(const std::vector<Row>& rows, int Row::*column, int value) {
  if (rows.empty()) return value;
  const auto [least, most] = std::ranges::minmax(rows, {}, column);
  return std::clamp(value, least.*column, most.*column);
}

}  // namespace config
