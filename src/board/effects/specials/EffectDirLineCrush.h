#pragma once
// A line that an obstacle fires from its own cell to the edge of the board, one way only. Nothing flies: what
// it hits breaks, one thing after the other.
#include "board/effects/specials/EffectLineBase.h"

namespace board {

class EffectDirLineCrush final : public EffectLineBase {
 public:
  explicit EffectDirLineCrush(EffectType type) : EffectLineBase(type) {}
  void Reset(Tiled* orign, std::function<void()> callback, EffectData& data, EffectArgs args) override;
  void OnRecovery() override;

 protected:
  void OnStart() override;
  void Play() override;
  bool ExecuteFinishCondition() override { return !m_DestroyTimer && IsTriggerFallEnd(); }
  void Finish() override;

 private:
  bool DestroyNext();  // one step; false after the last

  BlockerRefs m_Blockers;  // in the order in which it came to them
  size_t m_next = 0;
  float m_time = 0;  // seconds since it played
  Delay m_DestroyTimer;
};

}  // namespace board
