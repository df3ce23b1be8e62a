#pragma once
// Ice under the pieces, one sheet for each hit that it takes. Snow ground is the same in white.
#include "board/blockers/core/JoinedBackgroundBlocker.h"

namespace board {

class BearTopIceBlocker : public JoinedBackgroundBlocker {
 public:
  explicit BearTopIceBlocker(int id) : JoinedBackgroundBlocker(id) {}

 protected:
  Blocker* DestroyStage(Tiled* tiled) override;
  Blocker* DestroyAll(Tiled* tiled) override;
  std::string_view SheetSprite() const override { return "sheet_ice"; }
  int SheetCount() const override { return CurHP; }
  bool IsJoined(const Tiled& neighbour, int sheet) const override;
};

}  // namespace board
