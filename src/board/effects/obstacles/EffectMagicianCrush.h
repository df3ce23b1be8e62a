#pragma once
// A magician's spell: a fan of eight cells before him, swept from one side to the other in three strokes. The
// way he looks is in his block id, or in EffectArgs::id.
#include <array>

#include "board/effects/EffectBase.h"

namespace board {

class EffectMagicianCrush final : public EffectBase {
 public:
  explicit EffectMagicianCrush(EffectType type) : EffectBase(type) {}
  void Reset(Tiled* orign, std::function<void()> callback, EffectData& data, EffectArgs args) override;
  void OnRecovery() override;

 protected:
  void Play() override;
  bool ExecuteFinishCondition() override { return m_sweep >= m_sweeps.size(); }

 private:
  void Sweep();
  std::array<BlockerRefs, 3> m_sweeps;
  size_t m_sweep = 0;  // the next
  Delay m_destroyTimer;
};

}  // namespace board
