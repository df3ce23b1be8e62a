#pragma once
// A long loaf with a dog at its far end, which bites off a cell with each hit.
#include "board/blockers/core/ChainBlocker.h"
#include "board/blockers/core/IdleClips.h"

namespace board {

class BreadDogBlocker : public ChainBlocker {
 public:
  explicit BreadDogBlocker(int id) : ChainBlocker(id) {}

 protected:
  const std::vector<config::SawmillAndRomanBlockData>& Records() const override;
  std::string StepEffect() const override { return "BreadDogCrumbs"; }
  void OnShown() override;
  void OnStep(int stepsLeft) override;
  void OnRest() override;

 private:
  IdleClips m_idle{*this};
};

// Another dog, with sausages. It always lies to the right or downwards.
class SawmillDogBlocker final : public BreadDogBlocker {
 public:
  explicit SawmillDogBlocker(int id) : BreadDogBlocker(id) {}

 protected:
  const std::vector<config::SawmillAndRomanBlockData>& Records() const override;
  Direction WayOf(const config::SawmillAndRomanBlockData& record) const override;
};

}  // namespace board
