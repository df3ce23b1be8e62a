#pragma once
// What is seen of one arm of the candy pipe: glass from cell to cell, and the candies that roll in it.
// Nothing while the board isn't shown.
#include "board/view/ExtraViews.h"

namespace board {

class Tiled;

class CandiesPipe {
 public:
  void Lay(int iconId, const std::vector<Tiled*>& cells);  // from the machine's own cell to the far end
  void Roll(float seconds);                                // the last cell empties into the machine
  void Shorten();                                          // and is gone
  void Clear();

 private:
  void ShowEnd();
  void ShowCandies(float rolled);
  engine::Vec3 At(float way) const;

  int m_iconId = 0;
  std::vector<const Tiled*> m_cells;
  ExtraViews m_glass, m_candies;
};

}  // namespace board
