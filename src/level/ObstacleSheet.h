#pragma once
// A level that shows all obstacles in all their stages, so that somebody can look at them: see --trial
// obstacles.
#include "config/level/LevelScriptableData.h"

namespace level {

// As many as a board holds go onto one page, from 1 on; stages of a kind stand side by side. A page beyond
// the last one has no cells.
config::LevelScriptableData MakeObstacleSheet(int page);

}  // namespace level
