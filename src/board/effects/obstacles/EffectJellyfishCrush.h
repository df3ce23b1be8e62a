#pragma once
// A jellyfish reaches out for the cells that it has chosen, with one line of light after the other; when the
// last has arrived, all that they touched breaks together.
#include <deque>

#include "board/effects/EffectBase.h"
#include "board/effects/views/EffectView.h"

namespace board {

class EffectJellyfishCrush final : public EffectBase {
 public:
  explicit EffectJellyfishCrush(EffectType type) : EffectBase(type) {}
  void Reset(Tiled* orign, std::function<void()> callback, EffectData& data, EffectArgs args) override;
  void OnRecovery() override;

 protected:
  void Play() override;
  bool ExecuteFinishCondition() override { return m_totalCount < 1 && CountDown(); }
  void Finish() override;

 private:
  void OnArrived(Tiled& tiled);
  int m_totalCount = 0;  // lines on their way
  BlockerRefs m_allMatchItems;
  std::vector<Tiled*> m_marked;
  std::deque<EffectView> m_marks;
};

}  // namespace board
