#pragma once
// What a level asks for, as its cards tell it.
#include "config/level/LevelScriptable.h"

namespace level {

// Before the first move. Ducks are one target over all boards.
int CountWanted(const config::LevelScriptableData& level, const config::LevelTargetData& target);

}  // namespace level
