/*
 * Cuts a message into fields, sorts them by tag and joins their bytes again: tags 3, 1, 3 become
 * 1, 3, 3, with both 3s in their old order.
 */
#include "storage/WireOrder.h"

#include <algorithm>
#include <vector>

#include "storage/Wire.h"

namespace storage {

std::string SortedByTag(std::string_view message) {
  std::vector<WireField> fields;
  WireReader reader(message);
  for (WireField field; reader.Next(field);) fields.push_back(field);
  std::ranges::stable_sort(fields, {}, &WireField::tag);
  std::string sorted;
  sorted.reserve(message.size());
  for (const WireField& field : fields) sorted += field.whole;
  return sorted;
}

}  // namespace storage
