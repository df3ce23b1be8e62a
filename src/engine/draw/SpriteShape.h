#pragma once
// How a sprite fills a rectangle that isn't its own size, in the world and on the interface.
#include <vector>

#include "engine/base/Math.h"

namespace engine {

class Sprite;

// One upright piece: where it goes, and what of the texture it shows.
struct SpritePiece {
  Rect place, uv;
};

struct SpriteStretch {
  float unitsPerPixel = 0.01f;  // of the nine-slice borders; they shrink only when there is no room for them
  bool isTiled = false;         // what lies between the borders is repeated, not stretched
  bool isWhole = false;         // no tile between two borders is cut: all get a little larger or smaller
  bool fillCenter = true;       // false: only the frame
};

std::vector<SpritePiece> StretchSprite(const Sprite& sprite, const Rect& place, const SpriteStretch& how);

}  // namespace engine
