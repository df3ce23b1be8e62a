#pragma once
// How much two levels look alike: by what lies where, and by where anything lies at all. Of mirrored ones the nearer
// counts.
#include <string>
#include <vector>

#include "support/vary/LevelDrawing.h"

namespace tests {

class Look {
 public:
  explicit Look(const LevelDrawing& level);
  bool IsMirrored() const;     // the left half is the right one's
  bool IsTurnedOver() const;   // the upper one is the lower one's
  double FilledShare() const;  // of its cells

  struct Difference {
    double what = 1, where = 1;  // shares of the cells; 0: the same
  };
  Difference From(const Look& other) const;
  bool HasOutlineOf(const Look& other) const;

 private:
  static constexpr int kSide = 12;
  using Board = std::vector<int>;  // what its cells look like: 0 outside, 1 a mere piece
  static Board Paint(const BoardDrawing& board);
  static Board Turned(const Board& board, bool isMirrored, bool isTurnedOver);
  std::vector<Board> m_boards;
};

}  // namespace tests
