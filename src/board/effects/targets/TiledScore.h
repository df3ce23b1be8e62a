#pragma once
// What a hit on a single cell is worth to the player.
#include <vector>

namespace board {

class Blocker;
class PointBonus;
class Tiled;

constexpr float kNearEnd = 0.9f;  // of a level: from then on any hit on what is still wanted will do

struct TiledScore {
  int point = 0;     // never below 0
  int underTop = 0;  // of what lies under a cover; decides among equals
};

// The level and the plane, while it chooses.
struct TiledAddChaseScoreStruct {
  bool isExpandGrapeJuice = false;         // it carries juice, and would wet the floor
  float curCompletion = 0;                 // of all targets, 0 to 1
  bool isCollectPurpleColorBlock = false;  // an obstacle collects purple pieces
};
TiledScore GetTiledBestMatchScore(const Tiled& tiled, const PointBonus& bonus,
                                  const TiledAddChaseScoreStruct& s);
// When nothing is worth much: what it could hit here, by the block table alone.
int GetSecondCheckScore(const Tiled& tiled, const std::vector<int>& targets);

int BestMatchForPointScore(const Blocker& blocker);
// Some target of the cell may be chosen by one more, though others are on their way.
bool CanMulSelectWithSquare(const Tiled& tiled, const std::vector<int>& targets);

}  // namespace board
