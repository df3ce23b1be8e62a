#pragma once
// How each booster plays. Their parts are those of their templates; what lacks one plays without it.
#include "boosters/use/BoostAnimationBase.h"

namespace boosters {

// Flies from its button to the cell, swings and strikes.
class BoostHammerMalletAnimation final : public BoostAnimationBase {
 protected:
  void PlayAni() override;

 private:
  void Strike();
  void Leave();
};

// Marks the cell; the rockets that sweep its row and column are the board's.
class BoostHammerAnimation final : public BoostAnimationBase {
 protected:
  void PlayAni() override;
};

// Is thrown in a high curve, and explodes where it lands.
class BoostTNTAnimation final : public BoostAnimationBase {
 protected:
  void PlayAni() override;

 private:
  void Explode();
};

// Wind rises over the board and takes all pieces along.
class BoostWinnowerAnimation final : public BoostAnimationBase {
 public:
  void Recycle(float delay = 0) override;

 protected:
  bool NeedsCell() const override { return false; }
  void PlayAni() override;

 private:
  void Shuffle();
  void OnShuffleEnd(bool isByBooster);
  void OnUseBoostBreak() { Finish(); }
};

}  // namespace boosters
