#pragma once
// A crystal pillar of one colour. Matches of that colour beside it, and effects, break off its far end.
#include "board/blockers/core/ChainBlocker.h"

namespace board {

class GemPillarBlocker final : public ChainBlocker {
 public:
  explicit GemPillarBlocker(int id) : ChainBlocker(id) {}

 protected:
  const std::vector<config::SawmillAndRomanBlockData>& Records() const override;
  Pace GetPace() const override { return {0.56f, 0.332f}; }
  std::string StepEffect() const override;
  void OnStep(int stepsLeft) override;
  void OnFinished() override;
};

}  // namespace board
