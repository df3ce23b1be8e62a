#pragma once
// A jack-in-the-box. Each hit pushes his spring back by a cell; with the last he jumps out, sweeps his line
// up to the edge of the board and leaves a ribbon on every cell.
#include "board/blockers/core/ChainBlocker.h"
#include "board/effects/EffectController.h"

namespace board {

class SpringGuardBlocker final : public ChainBlocker {
 public:
  explicit SpringGuardBlocker(int id) : ChainBlocker(id) {}
  bool IsSpecialMatchTarget(int targetId) const override {
    return targetId == BlockerID::spring_guard_ribbons_a_id;
  }

 protected:
  const std::vector<config::SawmillAndRomanBlockData>& Records() const override;
  Pace GetPace() const override { return {0.4f, 0.236f}; }
  bool LastHitFreesCell() const override { return false; }
  std::string StepEffect() const override { return ""; }
  void OnStep(int stepsLeft) override;
  void OnRest() override;
  void Leave() override;

 private:
  void JumpOut();
  EffectData m_effData;
};

}  // namespace board
