#pragma once
// Grass that obstacles let grow on a floor.
#include "board/cells/Direction.h"

namespace board {

class Tiled;

constexpr int kThickestGrass = 2;  // layers

// Where some grows already it gets thicker, and other floors stay as they are; either way the level has one
// less to give, and so needs one less. It comes up on the spot, or spreads that way.
void GrowGrass(Tiled& tiled, int layers, Direction way = Direction::None);

}  // namespace board
