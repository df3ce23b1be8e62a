#pragma once
// Where a spawner throws. Cells that others have reserved are left out, and what a level prescribes, in a
// guide or a replay, goes before any choice. All draws are the level's.
#include <functional>
#include <vector>

namespace board {

class Tiled;

// The kinds for which a level names cells that they take last, by the keys of its lists.
enum class CantAsBlockerTargetType : int {
  CandyJar = 0,
  PopcornBucket = 1,
  EasterBasket = 2,
  MysteriousCave = 3,
  BatNest = 4,
  JellyPot = 5,
  Slot = 6,
  MintSugarBag = 7,
  IceMachine = 8,
  GrapeCascade = 9,
  CatBag = 372,
  CowMachine = 392,
};

// Free cells, and the order in which they are used up: those with a plain piece, open ones that match
// nothing, and those that the level keeps for last.
class SpoutTargets {
 public:
  using Accepts = std::function<bool(const Tiled&)>;  // of the plain pieces
  explicit SpoutTargets(CantAsBlockerTargetType kind, const Accepts& accepts = {});
  // For kinds with cells that they take first, each once, and others that they never take.
  SpoutTargets(std::vector<int>& first, const std::vector<int>& never);
  int Count() const { return int(m_first.size() + m_pieces.size() + m_noMatch.size() + m_last.size()); }
  std::vector<Tiled*> Choose(int count);      // none when there are fewer
  std::vector<Tiled*> ChooseUpTo(int count);  // as many as there are
  // Cells whose floor can be reached, for what is laid there; as many as there are. A kind may want some of
  // them first, and of the others only some.
  static std::vector<Tiled*> ChooseFloors(CantAsBlockerTargetType kind, int count, const Accepts& first = {},
                                          const Accepts& after = {});

  static std::vector<Tiled*> Prescribed(int count);  // up to as many; each cell is given out once

 private:
  std::vector<Tiled*> m_first, m_pieces, m_noMatch, m_last;
  std::vector<int>* m_firstGuids = nullptr;
};

// How many things a kind throws in this level; `usual` where the level doesn't say.
int PopCountOf(int blockId, int usual);

// For houses and other large things: what the level wants first, then the upper cells of each column.
std::vector<Tiled*> ChooseHouseTargets(int count);

}  // namespace board
