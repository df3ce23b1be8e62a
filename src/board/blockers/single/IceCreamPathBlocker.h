#pragma once
// The track of an ice-cream ball on the floor. The level says where it leads.
#include "board/blockers/core/ObstacleBlocker.h"

namespace board {

class IceCreamPathBlocker final : public ObstacleBlocker {
 public:
  explicit IceCreamPathBlocker(int id) : ObstacleBlocker(id) {}
  void OnBoardBuilt() override { SetRenderData(); }
  void OnSetEnd();  // the ball rests here; the track begins with this cell now

 private:
  void SetRenderData();
  void ShowPiece(Direction before, Direction next);
  Direction WayIn() const;   // where the cell before lies
  Direction WayOut() const;  // and the next one
};

}  // namespace board
