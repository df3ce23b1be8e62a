#pragma once
// A greedy monster that bursts clears its row and its column, as the cross-line booster does.
#include "board/effects/boosters/EffectCrossLineCrush.h"

namespace board {

class EffectGreedyMonsterCrush final : public EffectCrossLineCrush {
 public:
  explicit EffectGreedyMonsterCrush(EffectType type) : EffectCrossLineCrush(type) {}
  void Reset(Tiled* orign, std::function<void()> callback, EffectData& data, EffectArgs args) override {
    EffectCrossLineCrush::Reset(orign, std::move(callback), data, std::move(args));
    WaitTime = 0.15f;
  }

 protected:
  std::string GetPlayAniName() const override { return "GreedyMonsterCrossLine"; }
};

}  // namespace board
