#pragma once
// A roof tile over a piece that isn't seen. One hit breaks it, and the tiles beside it rattle.
#include "board/blockers/core/JoinedBackgroundBlocker.h"

namespace board {

class TileBlocker final : public JoinedBackgroundBlocker {
 public:
  explicit TileBlocker(int id) : JoinedBackgroundBlocker(id) {}
  bool HidesCell() const override { return !IsGone(); }

 protected:
  std::string PrefabName() const override { return "FramedPicture"; }
  std::string_view SheetSprite() const override { return "sheet_tile"; }
  DrawnAt GetDrawnAt() const override { return {"Block", 900}; }
  void OnShown() override;
  Blocker* DestroyStage(Tiled* tiled) override;
};

}  // namespace board
