#pragma once
// Cells know each other by their guids. When rows of a board are taken over into another one, all that names
// a cell has to move along.
#include <functional>

#include "config/level/LevelScriptableData.h"

namespace config {

using GuidMap = std::function<int(int guid)>;  // where that cell lies now; -1: it stayed behind

GuidMap MoveRows(int firstRow, int rowCount, int toRow, int cols);
void RemapTiledGuids(LevelTiledData& cell, const GuidMap& map);
void RemapTiledGuids(LevelBlockData& block, const GuidMap& map);  // what an obstacle keeps of itself

// The next cell down (1), up, left or right (4); -1 beyond the edge.
int CellBeside(const LevelScriptableData& level, int guid, int way);

}  // namespace config
