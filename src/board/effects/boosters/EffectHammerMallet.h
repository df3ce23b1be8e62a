#pragma once
// The hammer booster: one blow on the chosen cell, which is hit whatever lies there.
#include "board/effects/EffectBase.h"

namespace board {

class EffectHammerMallet final : public EffectBase {
 public:
  explicit EffectHammerMallet(EffectType type) : EffectBase(type) {}

 protected:
  void OnStart() override;
  void Play() override;
};

}  // namespace board
