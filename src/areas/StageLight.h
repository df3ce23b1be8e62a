#pragma once
// Turns a picture of an area into the place behind a board: softer right around the board, and in the light of the
// level. By day the sun stands at the upper left. What is hard to win is played in the evening: below another sky the
// place keeps its colours, and the lamps that stand there are lit.
#include <vector>

#include "engine/base/Math.h"
#include "engine/draw/Picture.h"
#include "level/windows/LevelKind.h"

namespace areas {

struct StageLight {
  level::LevelKind kind = level::LevelKind::Normal;
  // In parts of the picture, from its upper left corner.
  engine::Rect screen{0, 0, 1, 1};
  float horizon = 0;                // from there down the place begins, softly
  std::vector<engine::Rect> board;  // together its cells
  std::vector<engine::Vec2> lamps;
};

// Half as large as the picture, and not quite sharp. Where that is half transparent, another sky takes the place of its
// own in the evening.
engine::Picture InLightOfLevel(const engine::Picture& sharp, const StageLight& light);

}  // namespace areas
