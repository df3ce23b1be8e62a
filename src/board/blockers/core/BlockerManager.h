#pragma once
// Where everything on the board comes from. It owns every blocker there ever was and hands the same objects
// out again: an id names a row, the row a class, and an idle object of that class is reborn as the new id.
//
// A kind adds its line to Register.cpp, by class type. Only a test goes by block ids.
#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "board/blockers/core/Blocker.h"
#include "core/SingletonBase.h"

namespace board {

template <class Kind>
std::unique_ptr<Blocker> MakeBlocker(int id) {
  return std::make_unique<Kind>(id);
}

class BlockerManager : public core::SingletonBase<BlockerManager> {
 public:
  using Make = std::unique_ptr<Blocker> (*)(int id);
  BlockerManager();
  ~BlockerManager();

  // A class for a class type of the table, or for single ids; ids go first.
  void Register(BlockerClassType type, Make make) { m_byType[int(type)] = make; }
  void Register(std::initializer_list<int> ids, Make make) {
    for (int id : ids) m_byId[id] = make;
  }

  // On a cell and alive, yet in none of its lists: the cell puts it there. `parent` is the piece inside a
  // wrapper. Throws std::invalid_argument for an id without a row.
  Blocker* Build(int id, Tiled* self, int parent = -1, BornEffect born = BornEffect::none,
                 const config::LevelBlockData* saved = nullptr);
  Blocker* BuildAgain(const config::LevelBlockData& saved, Tiled* self);  // as it was elsewhere
  Blocker* ComposeSpecial(int id, int baseId, Tiled* self, BornEffect born) {
    return Build(id, self, baseId, born);
  }
  Blocker* CreateFactory(int id, int parent);  // not yet built; null without a row
  // A part of an obstacle over several cells: its class is its own, its id and row are the obstacle's.
  template <class Part>
  Part& CreatePart(int id) {
    return static_cast<Part&>(*Take(MakeBlocker<Part>, id, -1));
  }
  void PushBlocker(Blocker* blocker);  // back to its pool

  // The player has earned the super lollipop: it takes the lollipop's place.
  void SetSuperLollipop(bool earned) { m_superLollipop = earned; }
  bool HasSuperLollipop() const { return m_superLollipop; }
  int LollipopId() const { return m_superLollipop ? BlockerID::super_samecolor_id : BlockerID::multicolor; }

  // Cells hit by effects in this move. A border that effects can break falls when both its sides were hit.
  void AddValidDestroyBlockers(Tiled* tiled);
  void AddDestroyBorders();
  void ClearValidDestroyTileds() { m_validDestroyTileds.clear(); }

  void OnQuit();  // the level is left: with it goes all that still lives

  // For tests: whoever keeps a piece for too long holds another one, or one that is gone, and the game differs.
  enum class Reuse { AfterRest, AtOnce, Never };
  void SetReuse(Reuse reuse) { m_reuse = reuse; }

 private:
  friend class Blocker;
  int GetBlockerGuid() { return ++m_blockerGuid; }
  Make Find(int id) const;
  Blocker* Take(Make make, int id, int parent);

  std::vector<std::unique_ptr<Blocker>> m_all;
  std::unordered_map<Make, std::deque<Blocker*>> m_pools;  // the longest idle first
  std::unordered_map<int, Make> m_byType, m_byId;
  std::vector<Tiled*> m_validDestroyTileds;
  Reuse m_reuse = Reuse::AfterRest;
  int m_blockerGuid = 0;  // the last; none is given twice, not even to another level
  bool m_superLollipop = false;
};

}  // namespace board
