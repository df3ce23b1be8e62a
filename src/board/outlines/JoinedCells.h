#pragma once
// The ground of all cells as one picture: each point is painted once, whatever shape the board has.
//
//   auto ground = JoinCells(map, *LoadSprite("board_ground"), 1.18f);
//
// The part is one cell's: a box with round corners, all of one colour. It is drawn larger than the cell, and reaches over
// the board's edge by so much.
#include <memory>

#include "engine/draw/Sprite.h"

namespace board {

class Tiled;
class TiledMap;

bool HasGround(const Tiled* tiled);  // it is there, and has ground

std::shared_ptr<const engine::Sprite> JoinCells(const TiledMap& map, const engine::Sprite& part, float scale);

}  // namespace board
