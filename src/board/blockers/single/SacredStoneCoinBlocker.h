#pragma once
// A coin over the cell of a stone tablet, at first with a gem on it. Every coin that breaks loosens the
// stone.
#include "board/blockers/core/ObstacleBlocker.h"

namespace board {

class SacredStoneCoinBlocker final : public ObstacleBlocker {
 public:
  explicit SacredStoneCoinBlocker(int id) : ObstacleBlocker(id) {}

 protected:
  Blocker* DestroyStage(Tiled* tiled) override;
};

}  // namespace board
