#pragma once
// What is done about the pieces that chance has laid beside those that the level itself has placed.
//
//   StartingBoard(map).KeepPlannedMatches(arranged);   // no match that the level has planned grows by accident
//   StartingBoard(map).CheckRegenCompPos(arranged);    // the first swap can reach an obstacle, or it gives up
#include <vector>

#include "board/cells/Direction.h"

namespace board {

class Blocker;
class Tiled;
class TiledMap;

class StartingBoard {
 public:
  explicit StartingBoard(TiledMap& map) : m_map(map) {}
  // The level itself has placed the pieces of these cells: they stay.
  void KeepPlannedMatches(const std::vector<Tiled*>& arranged);
  void CheckRegenCompPos(const std::vector<Tiled*>& arranged);
  bool HasSwapToObstacle();

 private:
  static bool CanSwap(const Tiled& tiled, Direction way);
  std::vector<Tiled*> FindStrangers(const std::vector<Tiled*>& arranged);
  bool ExchangeQuietly(Tiled& one, Tiled& other);
  bool IsSwapToObstacle(Tiled& tiled, Direction way);
  bool CheckIsValidMatch(const std::vector<Blocker*>& match, int specialId, const Tiled& orign,
                         Direction way) const;
  void RandomShuffleTileds(const std::vector<Tiled*>& arranged);
  TiledMap& m_map;
};

}  // namespace board
