#pragma once
// A lock over a piece, or two. The piece can't move, but matches where it is, and that opens the lock.
#include "board/blockers/core/ObstacleBlocker.h"

namespace board {

class LockBlocker final : public ObstacleBlocker {
 public:
  explicit LockBlocker(int id) : ObstacleBlocker(id) {}

 protected:
  Blocker* DestroyStage(Tiled* tiled) override;
};

}  // namespace board
