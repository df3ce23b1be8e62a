#pragma once
// The board as it will lie once everything has fallen and ready matches are gone, in numbers; and where the
// next drops would make a special piece possible. It falls straight down only, which is close enough.
#include <vector>

#include "engine/base/Fields.h"

namespace board {
class TiledMap;
}

namespace level {

struct PlannedDrop {
  int guid = 0, id = 0;  // the cell where a piece comes to rest, and which one
  FIELDS(guid, id)
};
using DropMap = std::vector<PlannedDrop>;

class SettledBoard {
 public:
  static constexpr int MostRounds = 10;  // of matches, each after the fall that the last one left

  explicit SettledBoard(board::TiledMap& map);

  int CountColorBombs() const;  // there, or one swap away
  // A piece away from being made, with drops into cells that will be empty. Empty: nowhere.
  DropMap ForColorBomb() const { return ForLine(5); }
  DropMap ForLine() const { return ForLine(4); }
  DropMap ForSquare() const;
  DropMap ForArea() const;
  DropMap ReadyArea() const;  // one that goes off as soon as the pieces have landed
  int LowestEmpty() const;    // a cell's guid; -1 when none is

 private:
  struct Cell {
    int row, col;
    Cell operator+(Cell other) const { return {row + other.row, col + other.col}; }
  };
  enum Value { Outside = -5, Blocked = -3, Empty = 0 };  // else a colour, or the id of a special piece

  int At(Cell cell) const;
  void Fall();
  bool RemoveMatches();
  int RunLength(Cell cell, Cell step, int color, const std::vector<Cell>& filled) const;
  DropMap ForLine(int length) const;
  DropMap TryLine(Cell first, Cell step, int length, int swapped) const;
  bool AddSource(Cell swapped, Cell side, int& color, std::vector<Cell>& fill) const;
  DropMap ForPattern(const std::vector<const char*>& patterns) const;
  DropMap TryPattern(Cell corner, const char* pattern) const;
  static DropMap Fill(const std::vector<Cell>& cells, int color);

  int m_rows;
  std::vector<int> m_cells;
  std::vector<Cell> m_empty;  // into which something can fall, the lowest first
};

}  // namespace level
