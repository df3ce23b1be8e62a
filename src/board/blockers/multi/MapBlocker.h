#pragma once
// A treasure map under boards, over a rectangle of cells. Each scroll out of a jar lifts one board; once all
// of the map is seen it rolls up, and the pieces under it are free.
#include <array>

#include "board/blockers/core/MultiTiledBlocker.h"

namespace board {

class MapMono;

class MapBlocker final : public MultiTiledBlocker {
 public:
  explicit MapBlocker(int id) : MultiTiledBlocker(id) {}
  // A cell whose board is still closed and that nobody has taken yet, of the first map that has one; else
  // null.
  static Tiled* TakeCell();
  static void UncoverAt(Tiled& tiled);  // the scroll has arrived there

  void Reborn(int id, int parent) override;
  void OnCreated(const config::LevelBlockData* saved) override;
  void Remember(BlockerMemory& memory) override;
  void LayOver(Tiled& anchor) override;
  void OnDestroyObj(bool isQuit) override;
  bool HidesCell() const override { return !m_isOpen; }

 protected:
  Area GetArea() const override { return m_area; }
  void GenerateMultiTiledComBlocker(Tiled& tiled) override;
  void OnShown() override;

 private:
  enum class ItemState { Covered, BeingUncovered, Uncovered };
  void Uncover(int item, bool isRestored);
  void TearEdges(int item);
  void RollUp();
  MapMono* View() const;

  Area m_area;
  int m_mapIndex = 0;
  std::vector<ItemState> m_items;  // row by row
  std::array<int, 4> m_open{};     // the uncovered ones, a bit for each
  bool m_isOpen = false;
};

}  // namespace board
