#pragma once
// Chocolate on the floor, drawn as one bar. Jars spill it: it then grows, and joins what lies there.
#include "board/blockers/core/JoinedBackgroundBlocker.h"

namespace board {

class ChocolateBlocker final : public JoinedBackgroundBlocker {
 public:
  explicit ChocolateBlocker(int id) : JoinedBackgroundBlocker(id) {}
  void PlayExpandAnim(Direction way);  // None: where the jar stood

 protected:
  std::string_view SheetSprite() const override { return "sheet_chocolate"; }
  bool IsJoined(const Tiled& neighbour, int sheet) const override;
  Blocker* DestroyStage(Tiled* tiled) override;
};

}  // namespace board
