#pragma once
// Sand under the pieces. After a move that has cleared none of it, and sent no hermit crab home, one comes
// out where nothing but a piece lies on it.
#include "board/blockers/core/JoinedBackgroundBlocker.h"

namespace board {

class HermitCrabSandBlocker final : public JoinedBackgroundBlocker {
 public:
  explicit HermitCrabSandBlocker(int id) : JoinedBackgroundBlocker(id) {}
  bool IsRealEfficient() const;  // a crab may come out here
  void OnMoveBegins() override;
  void OnBoardSettled() override;

 protected:
  Blocker* DestroyStage(Tiled* tiled) override;
  std::string_view SheetSprite() const override { return "sheet_sand"; }
  bool IsJoined(const Tiled& neighbour, int sheet) const override;
};

}  // namespace board
