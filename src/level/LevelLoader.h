#pragma once
// Finds a level's file and makes it ready to be played.
#include "config/level/LevelScriptable.h"

namespace level {

// False when there is no such level or its file is faulty; `out` then stays as it was.
bool LoadLevel(int openLevel, config::LevelScriptable& out);
// A level that is already in memory: written in letters, or made by a test.
config::LevelScriptable MakeLevel(config::LevelScriptableData data, int openLevel = 0);
void ResetTargets(config::LevelScriptable& level);  // everything is still to be collected

}  // namespace level
