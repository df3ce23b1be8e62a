#pragma once
// A board as it is seen, to be shown after it has gone: its ground, and copies of what lies in these rows.
// Under the view of the level's board, in its space; whoever takes it destroys it. The board itself has no
// ground then.
#include "engine/base/Math.h"

namespace engine {
class Node;
}

namespace board {

class TiledMap;

engine::Node* TakeBoardPicture(TiledMap& map, int firstRow, int lastRow);  // null while the board isn't shown
engine::Rect AreaOf(const TiledMap& map);                                  // in the world, with its frame

}  // namespace board
