#pragma once
// A charged flamethrower: flames spread over the board, ring by ring, onto everything that is still in the
// way. All of it is hit at once and breaks when the flames go out.
#include <deque>

#include "board/effects/specials/EffectSameColor.h"
#include "board/effects/views/EffectView.h"

namespace board {

class EffectFlamethrower final : public EffectSameColorAndSameColorBase {
 public:
  explicit EffectFlamethrower(EffectType type) : EffectSameColorAndSameColorBase(type) {}
  void Reset(Tiled* orign, std::function<void()> callback, EffectData& data, EffectArgs args) override;
  void OnRecovery() override;

 protected:
  void OnStart() override;
  void Play() override;
  bool ExecuteFinishCondition() override { return m_isOut && CountDown(); }
  void Finish() override;

 private:
  void Blast();
  int RingOf(const Tiled& tiled) const;
  void FinalizeDamageTargets();

  bool m_isOut = false;  // the last flame is
  Delay m_timer;
  EffectView m_view;
  std::deque<EffectView> m_flames;
};

}  // namespace board
