#pragma once
// Water on a cell, under the pieces. Nothing hurts it, and it stays; DuckWaterSpreadManager lets it spread.
#include "board/blockers/core/JoinedBackgroundBlocker.h"

namespace board {

class DuckWaterBlocker final : public JoinedBackgroundBlocker {
 public:
  static constexpr float SpreadMoveDurationSeconds = 0.15f;

  explicit DuckWaterBlocker(int id) : JoinedBackgroundBlocker(id) {}
  bool CanReceiveGameplayDamage() const override { return false; }
  void PlaySpreadMove(const Tiled& source);  // comes in from there

 protected:
  std::string_view SheetSprite() const override { return "sheet_duck_water"; }
};

DuckWaterBlocker* GetWater(const Tiled& tiled);  // null where it is dry

}  // namespace board
