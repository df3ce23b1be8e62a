#pragma once
// What the game takes of memory, and where, and how much it paints. The start options --memory and --walk print it.
#include <string>

#include "engine/loop/Task.h"

namespace app {

// The process, the graphics chip, and with `sheets` each picture that lies there.
std::string DescribeMemory(bool sheets);

// How often each point of the window is painted, and what paints most.
std::string DescribePainting();

// Home, its areas, all windows and some levels, so many times; prints a line at each place, with the longest frame on
// the way there.
engine::Task<> WalkThroughPlaces(int rounds);

}  // namespace app
