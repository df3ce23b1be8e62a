#pragma once
// An area piece and a line piece swapped together: three rows and three columns.
#include "board/effects/specials/EffectLineBase.h"

namespace board {

class EffectAreaLine final : public EffectLineBase {
 public:
  explicit EffectAreaLine(EffectType type) : EffectLineBase(type) {}
  void Reset(Tiled* orign, std::function<void()> callback, EffectData& data, EffectArgs args) override;
  void OnRecovery() override;

 protected:
  void OnStart() override;
  void Play() override;
  void Finish() override;
  EnChangeColorState ChangeColorStateAt(const Tiled& tiled, bool isRow) const override;
  bool BreaksBorder(const Tiled& tiled, bool isRow, bool isLeftBorder) const override;

 private:
  EffectView m_composeView;  // the two pieces become one
};

}  // namespace board
