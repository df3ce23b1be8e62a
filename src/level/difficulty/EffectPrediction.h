#pragma once
// What a strong effect is about to collect, before it begins: it counts as done already, so that nobody is helped
// whose lollipop is just going off.
#include "board/cells/Direction.h"
#include "board/effects/EffectType.h"
#include "level/difficulty/DifficultyStrategy.h"

namespace board {
class Tiled;
}

namespace level {

// As a share of the level, 0 to 1. A sweep has a way, and a width in cells.
float PredictEffect(const LevelDifficultyConfig& strategy, const board::Tiled& dest, board::EffectType type,
                    board::Direction way, int width);

}  // namespace level
