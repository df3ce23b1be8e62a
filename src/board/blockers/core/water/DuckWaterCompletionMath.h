#pragma once
// The share of a level with ducks that is done, over all its boards.
#include <algorithm>
#include <cmath>

namespace board::DuckWaterCompletionMath {

// In whole percent, never rounded up. What obstacles add to a board's work doesn't take back what is done.
inline float CalculateRate(float finishedPreviousBoards, float currentBoardTotal, float currentBoardRemaining,
                           float futureBoardsTotal) {
  const float all = finishedPreviousBoards + currentBoardTotal + futureBoardsTotal;
  const float done = finishedPreviousBoards + std::max(0.0f, currentBoardTotal - currentBoardRemaining);
  return all > 0 ? std::trunc(done / all * 100) : 0;
}

}  // namespace board::DuckWaterCompletionMath
