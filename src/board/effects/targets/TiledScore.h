#pragma once
// What a hit on a single cell is worth to the player.
#include <vector>

namespace board {

class Blocker;
class Tiled;

struct TiledScore {
  int point = 0;     // never below 0
  int underTop = 0;  // of what lies under a cover; decides among equals
};

// `bonus`: what clearing it achieves beyond its own layers.
TiledScore GetTiledBestMatchScore(const Tiled& tiled, int bonus);
// When nothing is worth much: what it could hit here, by the block table alone.
int GetSecondCheckScore(const Tiled& tiled);

int BestMatchForPointScore(const Blocker& blocker);
// Some target of the cell may be chosen by one more, though others are on their way.
bool CanMulSelectWithSquare(const Tiled& tiled, const std::vector<int>& targets);

}  // namespace board
