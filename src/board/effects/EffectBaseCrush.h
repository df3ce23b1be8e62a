#pragma once
// A plain match: takes the pieces that stand together at its cell, makes the special piece that they give,
// and destroys the rest.
#include "board/effects/EffectBase.h"

namespace board {

class EffectBaseCrush final : public EffectBase {
 public:
  explicit EffectBaseCrush(EffectType type) : EffectBase(type) {}

 protected:
  void OnStart() override;
  void Play() override;
  void Finish() override;

 private:
  void RetryLater();
  Tiled* GetBornTiled() const;  // where the special piece is born; null when nowhere
  void ComposeEffect(const std::vector<Blocker*>& matched) const;
  void DestroyBlockers();
  int m_spType = -1;  // the special piece that the match makes
  bool m_isJuicy = false;
};

}  // namespace board
