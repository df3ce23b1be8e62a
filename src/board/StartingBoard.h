#pragma once
// Sees to it that the first swap can reach an obstacle, for players whom the level shall meet halfway.
//
//   StartingBoard(map).CheckRegenCompPos(arranged);   // shuffles the pieces until one does, or gives up
#include <vector>

#include "board/Direction.h"

namespace board {

class Blocker;
class Tiled;
class TiledMap;

class StartingBoard {
 public:
  explicit StartingBoard(TiledMap& map) : m_map(map) {}
  // The level itself has placed the pieces of these cells: they stay.
  void CheckRegenCompPos(const std::vector<Tiled*>& arranged);
  bool HasSwapToObstacle();

 private:
  bool IsSwapToObstacle(Tiled& tiled, Direction way);
  bool CheckIsValidMatch(const std::vector<Blocker*>& match, int specialId, const Tiled& orign,
                         Direction way) const;
  void RandomShuffleTileds(const std::vector<Tiled*>& arranged);
  TiledMap& m_map;
};

}  // namespace board
