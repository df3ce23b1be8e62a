#pragma once
// Plays by itself: for tests of whole levels, and to see how hard one is. It takes the move that collects
// most, and prefers to make special pieces.
#include "board/PossibleMoves.h"

namespace level {

class LevelManager;

class MachinePlayer {
 public:
  // The best move now; Orign is null when there is none.
  static board::MatchTipsData Choose(LevelManager& level);
  static void Play(LevelManager& level, const board::MatchTipsData& move);
};

}  // namespace level
