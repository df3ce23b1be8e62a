#pragma once
// What is drawn on a treasure map: a path from its first cell to the treasure in its last one, islands along
// the rim, ships and beasts in between. All by lot, with the level's generator: the same level draws the same
// map, seen or not.
#include <vector>

namespace board {

struct MapPicture {
  // One picture on one cell: where its middle lies, in units from the cell's. It is mirrored, then turned to
  // the left by so many degrees.
  struct Piece {
    int kind = -1;  // -1: none
    float x = 0, y = 0;
    bool flipX = false, flipY = false;
    int angle = 0;
  };
  struct Item {
    Piece path, island, decoration;
  };
  std::vector<Item> items;  // row by row
};

// A single row or column has no picture.
MapPicture DrawMapPicture(int rows, int cols);

}  // namespace board
