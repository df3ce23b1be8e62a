#pragma once
// The guide steps of levels that introduce an obstacle ("lesson 206" in their drawing).
#include "config/level/LevelScriptableData.h"
#include "engine/base/Json.h"

namespace pack {

// The card of the obstacle, then the move that its drawn pieces plan, if they do: rows of NewbieGuideTable. The
// tables of blocks and of their explanations must be loaded. Throws std::runtime_error.
engine::Json::Array StepsOfLesson(int number, const config::LevelScriptableData& level);

}  // namespace pack
