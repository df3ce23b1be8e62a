#pragma once
// The pictures of files that the graphics chip holds. A sheet gets there when it is loaded or first seen, leaves it
// some seconds after it was seen last, and comes back by itself: only what is in sight takes memory.
#include <cstddef>
#include <string>
#include <vector>

namespace engine {

struct Sheet {
  std::string name;
  int width = 0, height = 0;
  size_t bytes = 0;     // of a chip that reads blocks
  size_t unpacked = 0;  // what it takes here, where the chip reads none
  bool isSeen = false;  // in the last picture
};
std::vector<Sheet> SheetsOnChip();  // the largest first

// Those that nobody sees go with the next frame: a place was left, another is about to come.
void DropUnseenSheets();

}  // namespace engine
