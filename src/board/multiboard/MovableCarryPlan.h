#pragma once
// The pieces that a board hands on to the level's next one, column by column. They keep their order: the
// lowest comes to lie lowest. Those that find no place are the next to come in from above.
//
//   MovableCarryPlan plan(oldBoard);       // before it is taken down
//   plan.ApplyTo(newBoard);                // whose own pieces fill what is left
#include <array>
#include <vector>

#include "board/map/TiledMap.h"

namespace board {

class MovableCarryPlan {
 public:
  struct Piece {
    config::LevelBlockData data;  // with all it knows of itself
    int sourceRow = 0;
    int row = -1;  // where it lies now; -1: it found no place
  };
  using Column = std::vector<Piece>;  // the lowest first

  MovableCarryPlan() = default;
  explicit MovableCarryPlan(const TiledMap& from, int retainedRows = 0);  // these stay where they are
  void ApplyTo(TiledMap& to);
  const std::array<Column, TiledMap::MAX_COL>& Columns() const { return m_columns; }

 private:
  std::array<Column, TiledMap::MAX_COL> m_columns;
};

}  // namespace board
