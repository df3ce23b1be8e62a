#pragma once
// The ice-cream ball on its way: from cell to cell of its path, until it has no rolls left, its path ends, or
// it falls into its bucket. It eats its path, and breaks the walls that it crosses.
#include "board/effects/EffectBase.h"

namespace board {

class IRollingBall;

class EffectRollingCrush final : public EffectBase {
 public:
  explicit EffectRollingCrush(EffectType type) : EffectBase(type) {}
  void Reset(Tiled* orign, std::function<void()> callback, EffectData& data, EffectArgs args) override;
  void OnRecovery() override;

 protected:
  void Play() override;
  bool ExecuteFinishCondition() override { return !m_isPlay; }
  void Finish() override;

 private:
  IRollingBall* Ball() const;
  Tiled* NextTiled() const;  // null where the path breaks off
  void CheckRolling();
  void RollTo(Tiled& dest);
  void OnArrived(Tiled& dest);
  void Rest();

  BlockerRef m_blocker;  // the ball
  Tiled* m_current = nullptr;
  bool m_isPlay = false;
  Delay m_roll;
};

}  // namespace board
