#pragma once
// A roof tile over a piece that isn't seen. One hit breaks it, and the tiles beside it rattle.
#include "board/blockers/core/PicturedSheetBlocker.h"

namespace board {

class TileBlocker final : public PicturedSheetBlocker {
 public:
  explicit TileBlocker(int id) : PicturedSheetBlocker(id, {"sheet_tile", 900, "FramedPicture"}) {}
  bool HidesCell() const override { return !IsGone(); }

 protected:
  Blocker* DestroyStage(Tiled* tiled) override;
};

}  // namespace board
