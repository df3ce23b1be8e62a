#pragma once
// The lines of data in a level drawing: see LevelSource.h.
#include <string_view>

#include "config/level/LevelScriptableData.h"

namespace config {

// What follows the word "data". Throws engine::JsonError with that line.
void ReadLevelData(LevelScriptableData& level, std::string_view text, int line);

}  // namespace config
