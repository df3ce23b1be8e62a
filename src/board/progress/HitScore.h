#pragma once
// What a hit on a cell would bring the level's targets at once, in the units of KindWork.h. One HitScore goes with
// one effect: what several of its hits would collect together counts once.
//
//   HitScore score(map);
//   for (Tiled* tiled : cells) sum += score.Of(*tiled, 1, EffectType::AreaCrush);
#include <map>
#include <set>

#include "board/blockers/core/water/DuckWaterChasePlanner.h"
#include "board/effects/EffectType.h"

namespace board {

class Blocker;
class Tiled;
class TiledMap;

class HitScore {
 public:
  explicit HitScore(TiledMap& map);
  float Of(const Tiled& tiled, int hits, bool spreadsJuice, EffectType type);

 private:
  void AddNeeds();
  float OfBlocker(Blocker& blocker, int hits);
  float OfPiece(const Blocker& piece, int hits);
  float OfEntity(const Blocker& entity, int hits);
  float OfNeed(int key, int step);
  float Around(const Blocker& blocker, bool spreadsJuice) const;

  TiledMap& m_map;
  std::map<int, int> m_needs;                      // how many more of a kind the level can use
  std::map<int, int> m_left;                       // hits, of obstacles over several cells, by their guids
  std::set<DuckWaterChaseSharedCostKey> m_groups;  // that break already
};

}  // namespace board
