#pragma once
// A sheet of sugar framed by candy canes. It lies over everything else on its cells and hides it.
#include "board/blockers/core/JoinedBackgroundBlocker.h"

namespace board {

class SugarStickBlocker final : public JoinedBackgroundBlocker {
 public:
  explicit SugarStickBlocker(int id) : JoinedBackgroundBlocker(id) {}
  bool HidesCell() const override { return !IsGone(); }

 protected:
  std::string_view SheetSprite() const override { return "sheet_sugar_stick"; }
  DrawnAt GetDrawnAt() const override { return {"Block", 1100}; }
  Blocker* DestroyStage(Tiled* tiled) override;
};

}  // namespace board
