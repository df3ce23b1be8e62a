#pragma once
// Paths over the board: ivy, ice-cream ways, cows, candies, saucers. A level gives each cell of a path the
// guid of the next one; records that lead in a circle or off the board end there.
//
//   for (Tiled* tiled : FollowPath(*SelfTiled, [](const auto& cell) { return NextOf(cell.ivyPathData); })) ...
#include <functional>
#include <optional>
#include <vector>

#include "board/cells/Direction.h"
#include "config/level/LevelTiledData.h"

namespace board {

class Tiled;

// From the first cell on, itself included, each once.
std::vector<Tiled*> FollowPath(Tiled& first,
                               const std::function<int(const config::LevelTiledData&)>& nextGuid);

template <class Record>
int NextOf(const std::optional<Record>& record) {
  return record ? record->nextGuid : -1;
}
inline int PreviousOf(const std::optional<config::LevelBlockerPathData>& record) {
  return record ? record->preGuid : -1;
}

// Which way the one beside it lies; None when they don't touch by a side.
Direction WayTo(const Tiled& from, const Tiled& to);
// The same for what lies so many rows down and columns to the right: one of eight ways.
Direction WayOf(int rows, int cols);

// What is drawn on a cell that joins two others, or one. Unturned, an end opens upwards, a straight piece
// runs from left to right, and a corner joins the cells below and to the right.
struct PathPiece {
  enum Shape { Straight, End, Corner } shape;  // and the icons of a track, in this order
  float angle;                                 // degrees, to the left
};
PathPiece PieceBetween(Direction one, Direction other);
float AngleOf(Direction way);  // in degrees, to the left, of what is drawn towards the right

}  // namespace board
