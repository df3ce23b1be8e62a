#pragma once
#include <algorithm>

namespace board {

// Whether the list has it:
//   if (Contains(Level().SelectTiledList, tiled)) continue;
template <class List, class Item>
bool Contains(const List& list, const Item& item) {
  return std::find(list.begin(), list.end(), item) != list.end();
}

}  // namespace board
