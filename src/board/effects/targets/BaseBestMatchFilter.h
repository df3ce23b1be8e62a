#pragma once
// What every choice of a target rests on: the targets that are still open, how urgent each obstacle is, and
// the draw among equals.
#include <vector>

namespace board {

class Tiled;

class BaseBestMatchFilter {
 protected:
  explicit BaseBestMatchFilter(bool isSimulated);
  ~BaseBestMatchFilter() = default;

  // Uniform, from the level's generator; the first in a look ahead, which must not change the game.
  size_t PickCandidateIndex(size_t count) const;
  // How urgent a hit here is: the most urgent layer that it reaches, at least 1.
  static int GetSortPriority(const Tiled& tiled);
  static int GetPriorityById(int id);

  const bool m_simulate;
  std::vector<int> m_TargetList;  // open targets of the level, the most urgent first
};

}  // namespace board
