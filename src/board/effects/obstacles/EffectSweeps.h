#pragma once
// Obstacles that sweep from their own cell to the edge of the board, one line of cells after another. Nothing
// falls into their way before they are through. EffectArgs::direction says which way.
//
//   spring guard   one row or column; he leaves a ribbon on every cell
//   vacuum         a band as wide as itself
#include "board/effects/EffectBase.h"

namespace board {

class EffectSweepBase : public EffectBase {
 public:
  void Reset(Tiled* orign, std::function<void()> callback, EffectData& data, EffectArgs args) override;
  void OnRecovery() override;

 protected:
  using Rhythm = float[11];  // seconds before each line; then from the start again
  EffectSweepBase(EffectType type, const Rhythm& rhythm) : EffectBase(type), m_destroyTimeList(rhythm) {}
  void OnStart() override;
  void Play() override;
  bool ExecuteFinishCondition() override { return !m_destroyTimer; }
  void Finish() override;

  virtual int BandWidth() const { return 1; }  // to the right of the way, or below it
  virtual void OnCellSwept(Tiled& /*tiled*/, float /*untilNext*/) {}

 private:
  std::vector<Tiled*> LineAt(int distance) const;
  bool Step();
  void SweepLine();

  const Rhythm& m_destroyTimeList;
  int m_distance = 0;  // of the next line
  float m_wait = 0;
  std::vector<Tiled*> m_markedTileds;
  BlockerRefs m_extraMatchItems;
  Delay m_destroyTimer;
};

class EffectSpringGuardCrush final : public EffectSweepBase {
 public:
  explicit EffectSpringGuardCrush(EffectType type);

 protected:
  void OnCellSwept(Tiled& tiled, float untilNext) override;
};

class EffectVacuumCrush final : public EffectSweepBase {
 public:
  explicit EffectVacuumCrush(EffectType type);
  void Reset(Tiled* orign, std::function<void()> callback, EffectData& data, EffectArgs args) override;

 protected:
  int BandWidth() const override { return m_bandWidth; }

 private:
  int m_bandWidth = 1;
};

}  // namespace board
