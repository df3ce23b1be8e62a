#pragma once
// Area pieces: one that goes off clears what is around it, two swapped together a larger area. With the
// super-bomb card the pair blasts twice, and pieces fall in between.
#include "board/effects/specials/EffectAreaBase.h"

namespace board {

class EffectAreaCrush final : public EffectAreaBase {
 public:
  explicit EffectAreaCrush(EffectType type) : EffectAreaBase(type) {}
  void Reset(Tiled* orign, std::function<void()> callback, EffectData& data, EffectArgs args) override;

 protected:
  void OnStart() override;
  void Play() override;
  void Finish() override;

 private:
  bool m_isBornOfLollipop = false;  // such a one only sets off other special pieces
};

class EffectAreaAndArea final : public EffectAreaBase {
 public:
  explicit EffectAreaAndArea(EffectType type) : EffectAreaBase(type) {}
  void Reset(Tiled* orign, std::function<void()> callback, EffectData& data, EffectArgs args) override;
  void OnRecovery() override;

 protected:
  void OnStart() override;
  void Play() override;
  bool ExecuteFinishCondition() override { return CountDown() && m_isBombOver; }
  void Finish() override;

 private:
  void FindMatch() { CheckArea(3); }
  void PlayWaveExpl(float seconds);  // until it blasts
  void PushAround();
  void OnFirstWaveExplEnd();
  void OnSecondWaveStart();
  void DestroyWave(bool isLastWave);
  void UnlockGridIfNeeded();
  float PlayWaitTime() const;

  bool m_isBombOver = true;   // no wave is still to come
  bool m_gridLocked = false;  // landing pieces wait for the second wave
  Delay m_secondBombTimer;
  EffectView m_composeView;           // the two become one
  bool m_isFirstWaveRunning = false;  // what it set off
};

}  // namespace board
