#pragma once
// Effects that hit the whole board at once: two lollipops swapped together, and two super lollipops,
// which do it twice. Nothing falls until they are through. Obstacles that blast the board derive from the
// base.
#include "board/effects/EffectBase.h"
#include "board/effects/specials/SameColorExplAroundEffect.h"

namespace board {

class EffectSameColorAndSameColorBase : public EffectBase {
 public:
  void Reset(Tiled* orign, std::function<void()> callback, EffectData& data, EffectArgs args) override;
  void OnRecovery() override;

 protected:
  explicit EffectSameColorAndSameColorBase(EffectType type) : EffectBase(type) {}
  void BeginBlast();              // landing pieces wait from now on; in Reset of those that need it
  void CheckAllRowAndColMatch();  // hits every cell of the board
  void PauseFalling();            // given back at the end, whichever way it ends
  void EndBlast();                // first thing in Finish

 private:
  void CheckValidMatch(Tiled& tiled);
  bool m_isBlasting = false, m_isFallingPaused = false;
};

class EffectSameColor final : public EffectSameColorAndSameColorBase {
 public:
  explicit EffectSameColor(EffectType type)
      : EffectSameColorAndSameColorBase(type), m_isSuper(type == EffectType::SuperSameColor) {}
  void Reset(Tiled* orign, std::function<void()> callback, EffectData& data, EffectArgs args) override;
  void OnRecovery() override;

 protected:
  void OnStart() override;
  void Play() override;
  bool ExecuteFinishCondition() override { return CountDown() && m_isWaveOver; }
  void Finish() override;

 private:
  void Explode(float interval, std::function<void()> then);

  const bool m_isSuper;
  bool m_isWaveOver = false;
  EffectView m_composeView;  // the two become one
  SameColorExplAroundEffect m_wave;
  Delay m_timer;
};

}  // namespace board
