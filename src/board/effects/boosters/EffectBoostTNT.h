#pragma once
// The TNT booster: the full square of five cells around the chosen one.
#include "board/effects/EffectBase.h"

namespace board {

class EffectBoostTNT final : public EffectBase {
 public:
  explicit EffectBoostTNT(EffectType type) : EffectBase(type) {}

 protected:
  void OnStart() override;
  void Play() override;

 private:
  void CheckOrigin();
};

}  // namespace board
