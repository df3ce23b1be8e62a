#pragma once
// How much two levels look alike: by what lies where, and by where anything lies at all. Of mirrored ones the nearer
// counts.
#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "support/vary/LevelDrawing.h"

namespace tests {

class Look {
 public:
  explicit Look(const LevelDrawing& level);
  bool IsMirrored() const;               // the left half is the right one's
  bool IsTurnedOver() const;             // the upper one is the lower one's
  std::string_view WhatIsWrong() const;  // empty when it looks like most of the drawn ones

  struct Difference {
    double what = 1, where = 1;  // shares of the cells; 0: the same
  };
  Difference From(const Look& other) const;
  bool HasOutlineOf(const Look& other) const;

 private:
  static constexpr int kSide = 12;
  using Board = std::vector<int16_t>;  // what its cells look like: 0 outside, 1 a mere piece
  static Board Paint(const BoardDrawing& board);
  double CountFilled() const;  // cells where more than a piece lies
  double FilledShare() const;
  double Lean() const;       // by how much one half holds more than the other, of what lies there
  size_t KindCount() const;  // of what lies on the fullest board
  static Board Turned(const Board& board, bool isMirrored, bool isTurnedOver);
  std::vector<Board> m_boards;
  std::array<std::vector<Board>, 4> m_turned;  // as they are, mirrored, upside down, both
};

}  // namespace tests
