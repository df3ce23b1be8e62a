#pragma once
// Base of the effects that clear what is around their cell.
#include "board/effects/EffectBase.h"
#include "board/effects/views/ExplAroundEffect.h"

namespace board {

// The cells around one, itself included: `reach` to each side, without the corners. In order of rows.
std::vector<Tiled*> TiledsAround(const Tiled& centre, int reach);

class EffectAreaBase : public EffectBase {
 protected:
  static constexpr int kSoundArea = 41, kVibrateArea = 22;
  static constexpr float SHAKE_WAIT_TIME = 0.1f, kBangTrail = 1.5f;  // seconds

  explicit EffectAreaBase(EffectType type) : EffectBase(type) {}

  void CheckArea(int reach);  // hits every cell around the origin
  // The area of one bomb. `onlySpecial`: nothing but the special pieces in it.
  void FindCenterMatch(bool onlySpecial);

  // What was hit, once the special pieces among it have gone off themselves.
  void DestroyArea(EffectType type);
  void OnRecovery() override;

  ExplAroundEffect m_explEffect;
  Delay m_shakeTimer;
};

}  // namespace board
