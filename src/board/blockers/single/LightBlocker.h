#pragma once
// A lamp that falls with the pieces. A hit switches it on, and another one breaks it; but one that was on
// when a move began goes off again at the end of that move.
#include "board/blockers/core/ObstacleBlocker.h"

namespace board {

class LightBlocker final : public ObstacleBlocker {
 public:
  explicit LightBlocker(int id) : ObstacleBlocker(id) {}
  void Reborn(int id, int parent) override;
  void OnMoveBegins() override;
  void OnMoveCounted(bool isLastMove) override;
  void OnBoardSettled() override;

 protected:
  void OnShown() override;
  Blocker* DestroyStage(Tiled* tiled) override;

 private:
  bool IsOn() const { return !IsGone() && ParentId() < 1; }
  void GoOff();

  bool m_isInMove = false, m_wasOn = false, m_goesOff = false;
};

}  // namespace board
