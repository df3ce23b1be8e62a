#pragma once
// A part of an obstacle along a path: an effect hits each group of them once, and planes fly at each cell.
// One that can't be hit, or no more, stays until the obstacle takes it away.
#include "board/blockers/core/MultiTiledComBlocker.h"

namespace board {

class PathComBlocker final : public MultiTiledDestroyableComBlocker {
 public:
  explicit PathComBlocker(int id) : MultiTiledDestroyableComBlocker(id) {}
  void DecrHP() override;
  bool IsSquareTargetSameEntity() const override { return false; }
  bool HasSpecialTriggerAroundDestroy() const override { return true; }
  void SpecialTriggerAroundDestroy(bool isSameColor, int guid, int color) override;

 protected:
  Blocker* DestroyStage(Tiled* tiled) override;
  Blocker* DestroyAll(Tiled* tiled) override;
};

}  // namespace board
