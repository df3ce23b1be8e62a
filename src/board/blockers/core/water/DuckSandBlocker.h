#pragma once
// Sand under the pieces, up to two layers deep. It keeps the water out until the last one is gone.
#include "board/blockers/single/BearTopIceBlocker.h"

namespace board {

class DuckSandBlocker final : public BearTopIceBlocker {
 public:
  explicit DuckSandBlocker(int id) : BearTopIceBlocker(id) {}

 protected:
  std::string_view SheetSprite() const override { return "sheet_duck_sand"; }
  bool IsJoined(const Tiled& neighbour, int sheet) const override {
    return !IsFloorHidden(neighbour) && BearTopIceBlocker::IsJoined(neighbour, sheet);
  }
};

}  // namespace board
