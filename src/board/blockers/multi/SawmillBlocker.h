#pragma once
// A log that lies in a saw: each hit cuts off the cell at its far end.
#include "board/blockers/core/ChainBlocker.h"

namespace board {

class SawmillBlocker : public ChainBlocker {
 public:
  explicit SawmillBlocker(int id) : ChainBlocker(id) {}

 protected:
  const std::vector<config::SawmillAndRomanBlockData>& Records() const override;
  std::string StepEffect() const override { return "SawmillEffect"; }
  void OnStep(int stepsLeft) override;
  void OnFinished() override;
};

// The same in ice. It always lies to the right or downwards.
class SawIceBlocker final : public SawmillBlocker {
 public:
  explicit SawIceBlocker(int id) : SawmillBlocker(id) {}

 protected:
  Direction WayOf(const config::SawmillAndRomanBlockData& record) const override;
  std::string StepEffect() const override { return "SawmillEffect_ice"; }
};

}  // namespace board
