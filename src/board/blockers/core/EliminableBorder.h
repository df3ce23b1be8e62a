#pragma once
// A wall between two cells that effects can break: it falls when both its sides are hit in one move. The
// walls that stay are no blockers; their cells know them (Tiled::IsLeftWalled).
#include "board/blockers/core/Blocker.h"

namespace board {

class EliminableBorder final : public Blocker {
 public:
  explicit EliminableBorder(int id) : Blocker(id) {}
  void Reborn(int id, int parent) override;
  bool ForbidCross() const override { return true; }
  void OnBothSidesHit() override { m_isNeedDestroy = true; }
  void DecrHP() override {}  // it has none

 protected:
  Blocker* DestroyStage(Tiled* tiled) override;
  Blocker* DestroyAll(Tiled* tiled) override { return DestroyStage(tiled); }
  void OnShown() override;

 private:
  bool m_isNeedDestroy = false;
};

}  // namespace board
