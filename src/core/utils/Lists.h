#pragma once
// The game doesn't use this yet.
// Small helpers for lists.
#include <string>
#include <utility>
#include <vector>

namespace core::Utils {

void ReportListSwitch(int index1, int index2, size_t count);

// Swaps two items; a list without them is left as it is and reported.
template <class T>
void ListSwitch(std::vector<T>& list, int index1, int index2) {
  int count = int(list.size());
  if (index1 < 0 || index2 < 0 || index1 >= count || index2 >= count) {
    return ReportListSwitch(index1, index2, list.size());
  }
  if (index1 != index2) std::swap(list[size_t(index1)], list[size_t(index2)]);
}

}  // namespace core::Utils
