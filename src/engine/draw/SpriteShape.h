#pragma once
// How a sprite fills a rectangle that isn't its own size.
#include <vector>

#include "engine/base/Math.h"

namespace engine {

class Sprite;

// One upright piece: where it goes, and what of the texture it shows.
struct SpritePiece {
  Rect place, uv;
};

// The nine-slice borders keep their size, and shrink only when there is no room for them.
std::vector<SpritePiece> SliceSprite(const Sprite& sprite, const Rect& place);
// The same, with edges and middle repeated in place of stretched. Without borders the whole sprite repeats.
std::vector<SpritePiece> TileSprite(const Sprite& sprite, const Rect& place);

}  // namespace engine
