#pragma once
// A column that sinks by one cell with each hit.
#include "board/blockers/core/ChainBlocker.h"

namespace board {

class RomanColumnBlocker final : public ChainBlocker {
 public:
  explicit RomanColumnBlocker(int id) : ChainBlocker(id) {}

 protected:
  const std::vector<config::SawmillAndRomanBlockData>& Records() const override;
  void OnStep(int stepsLeft) override;
};

}  // namespace board
