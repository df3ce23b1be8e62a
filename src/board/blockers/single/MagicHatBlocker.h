#pragma once
// A magic hat, open towards where the pieces come from. Hit, or once a piece of its colour has fallen in, it
// turns into a special piece, by the weights that the level gives.
#include "board/blockers/core/Blocker.h"

namespace board {

class MagicHatBlocker final : public Blocker {
 public:
  explicit MagicHatBlocker(int id) : Blocker(id) {}
  void OnBoardBuilt() override;
  bool CheckSquareTarget() const override;
  Tiled* GetSquareTargetTiled() override;
  bool IsCatcher() const override { return true; }
  bool Catches(const Blocker* piece) const override;

 protected:
  Blocker* DestroyStage(Tiled* tiled) override;
  Blocker* DestroyAll(Tiled* tiled) override { return DestroyStage(tiled); }
  void OnShown() override;

 private:
  void ChooseColor();
  static int GetCreateRandomBoostId();  // -1: the level gives none
};

}  // namespace board
