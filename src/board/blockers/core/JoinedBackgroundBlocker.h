#pragma once
// Obstacles of one cell that are drawn as one sheet over all the cells they cover: ice, sand, chocolate. In
// each of a cell's four quarters the neighbours decide what is seen, so any change redraws the cell and those
// around it.
//
// A kind says which neighbours join it. One of several sheets (SheetCount) draws them over each other.
#include "board/blockers/core/Blocker.h"

namespace board {

class JoinedBackgroundBlocker : public Blocker {
 public:
  void OnBoardBuilt() override { RefreshBg(); }
  void RefreshBg();
  void RefreshNearBg();  // of the neighbours that join it, after it has changed

 protected:
  explicit JoinedBackgroundBlocker(int id) : Blocker(id) {}
  std::string PrefabName() const override { return "JoinedBackground"; }
  void OnShown() override;

  virtual std::string_view SheetSprite() const = 0;  // family of its pictures: "sheet_ice"
  virtual int SheetCount() const { return 1; }
  virtual bool IsJoined(const Tiled& neighbour, int sheet) const = 0;
  // Of a neighbour's floor: the same kind, and not about to go.
  static const Blocker* JoinableBottom(const Tiled& neighbour, BlockerClassType type);
};

}  // namespace board
