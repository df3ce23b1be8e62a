#pragma once
// Obstacles of one cell that are drawn as one sheet over all the cells they cover: ice, sand, chocolate,
// ribbons, mirrors. In each of a cell's four quarters the neighbours decide what is seen, so any change
// redraws the cell and those around it. One of several sheets (SheetCount) draws them over each other.
//
// Those of one group join and act together: where the level tells groups apart, a kind names its own.
#include <vector>

#include "board/blockers/core/Blocker.h"

namespace board {

class JoinedBackgroundBlocker : public Blocker {
 public:
  void OnBoardBuilt() override { RefreshBg(); }
  void RefreshBg();
  void RefreshNearBg();  // of the neighbours that join it, after it has changed

  // Its group as it stands, itself included, ring by ring: first those that touch it, then those that touch
  // these. What isn't connected comes last.
  std::vector<std::vector<JoinedBackgroundBlocker*>> GroupByRings();

 protected:
  explicit JoinedBackgroundBlocker(int id) : Blocker(id) {}
  std::string PrefabName() const override { return "JoinedBackground"; }
  void OnShown() override;

  // --- a kind's own ---
  virtual std::string_view SheetSprite() const = 0;  // family of its pictures: "sheet_ice"
  virtual int SheetCount() const { return 1; }
  virtual bool IsJoined(const Tiled& neighbour, int sheet) const;
  virtual int GroupId() const { return 0; }  // below 0: it stands alone
  struct DrawnAt {
    std::string_view layer;
    int order;
  };
  virtual DrawnAt GetDrawnAt() const { return {"BlockBottom", int(Layer()) - 12}; }

  // Under a tile, or a cover that isn't about to go.
  static bool IsFloorHidden(const Tiled& tiled);
  // On a neighbour's same layer: the same kind and group, and not about to go.
  const JoinedBackgroundBlocker* SameOn(const Tiled& neighbour) const;
};

}  // namespace board
