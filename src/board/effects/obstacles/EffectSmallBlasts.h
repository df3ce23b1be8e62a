#pragma once
// Blasts of a few cells that an obstacle sets off: an energy ball that bursts, a mortar's shell, one of
// jack's bees. The obstacle shows its own picture; these hit, and destroy a moment later.
#include "board/effects/EffectBase.h"

namespace board {

// Base of the three: which cells, and how long from the blast to the end.
class EffectSmallBlast : public EffectBase {
 protected:
  explicit EffectSmallBlast(EffectType type) : EffectBase(type) {}
  // The origin takes its hit on the piece, and what lies under that. Juice on one of the cells flows to all.
  void HitAll(const std::vector<Tiled*>& tileds);
  void Play() override;
  void Finish() override;
  virtual float PlayWaitTime() const { return 0.2f; }
};

// The square around the ball.
class EffectEnergyBallCrush final : public EffectSmallBlast {
 public:
  explicit EffectEnergyBallCrush(EffectType type) : EffectSmallBlast(type) {}
  void Reset(Tiled* orign, std::function<void()> callback, EffectData& data, EffectArgs args) override;

 protected:
  void OnStart() override;
  void Play() override;
  void Finish() override;
  float PlayWaitTime() const override;
};

// The cells that the mortar names.
class EffectMortarCrush final : public EffectSmallBlast {
 public:
  explicit EffectMortarCrush(EffectType type) : EffectSmallBlast(type) {}

 protected:
  void OnStart() override { HitAll(m_args.tileds); }
  bool SetsOffOnItsCell() const override { return true; }
  void Finish() override;
};

// Four cells; the origin is the upper left one.
class EffectJackCrush final : public EffectSmallBlast {
 public:
  explicit EffectJackCrush(EffectType type) : EffectSmallBlast(type) {}

 protected:
  void OnStart() override;
  bool SetsOffOnItsCell() const override { return true; }
  void Finish() override;

 private:
  std::vector<Tiled*> m_matchTiledList;
};

}  // namespace board
