/*
 * Gives out pointers to the table's rows by falling Priority; the stable sort leaves equal ones in
 * the table's order.
 */
#include "level/windows/end/SaveDialogTable.h"

#include <algorithm>

namespace level {

std::vector<const SaveDialogTableData*> SaveDialogTable::OrderList() const {
  std::vector<const SaveDialogTableData*> ordered;
  for (const auto& row : Rows()) ordered.push_back(&row);
  std::stable_sort(ordered.begin(), ordered.end(),
                   [](const auto* a, const auto* b) { return a->Priority > b->Priority; });
  return ordered;
}

}  // namespace level
