#pragma once
// The pictures of pieces that an effect carries about: two that join, or what a plane brings.
#include "board/effects/views/EffectView.h"

namespace board {

class Tiled;

// The pieces of a pair fly into one, which swells for so many seconds.
void ShowComposed(EffectView& view, std::string_view name, const Tiled& orign, const Tiled& other,
                  float seconds);

// A plane as it takes off: the square piece, with the special piece that it carries; 0: none.
void ShowPlane(EffectView& view, const Tiled& from, int carriedId, bool isGhostPlane);

}  // namespace board
