/*
 * Answers a parameter from the rows registered for its name, and asks the families only if there
 * is no such row.
 */
#include "level/windows/ReportRows.h"

namespace level {

const ReportRows& ReportRows::All() {
  static const ReportRows all = [] {
    ReportRows rows;
    core::Registration<ReportRows>::FillAll(rows);
    return rows;
  }();
  return all;
}

std::string ReportRows::ValueOr(std::string_view parameter, std::string_view otherwise) const {
  std::string value = Value(parameter);
  return value.empty() ? std::string(otherwise) : value;
}

std::string ReportRows::Value(std::string_view parameter) const {
  std::string told;
  if (const auto rows = m_rows.find(parameter); rows != m_rows.end()) {
    for (const auto& [order, row] : rows->second) {
      // Rows come by rising order: if they tell nothing, "a", "b" and then a part "c", the result
      // is "ac".
      if (told.empty() || row.isPart) told += row.tell();
    }
    // An empty answer is final too: once a name has rows, the families aren't asked.
    return told;
  }
  for (const auto& tell : m_families) {
    if (told = tell(parameter); !told.empty()) break;
  }
  return told;
}

}  // namespace level
