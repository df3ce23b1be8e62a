#pragma once
// Paths over the board as people draw them, an arrow for each cell and "o" for the last one; and groups of
// cells, a number for each:
//
//   path ivy            groups ribbons
//     > > v .             1 1 . 2
//     . . > o             1 1 . 2
//
// A candy machine is a "+", and its arms begin beside it:
//
//   path candies
//     o < + > o
//
// "groups cream" numbers the cells onto which each of the staged cream machines pours, the first machine's with 1.
#include <string_view>
#include <vector>

#include "config/level/LevelScriptableData.h"

namespace config {

// One word for each cell, by guid; "." where there is nothing. Both throw std::runtime_error.
using CellWords = std::vector<std::string_view>;
void SetPaths(LevelScriptableData& level, std::string_view kind, const CellWords& words);
void SetGroups(LevelScriptableData& level, std::string_view kind, const CellWords& words);

}  // namespace config
