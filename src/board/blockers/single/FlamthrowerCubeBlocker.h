#pragma once
// A cube of embers that falls with the pieces. The first hit lights it; the second one sends it to a
// flamethrower.
#include "board/blockers/core/ObstacleBlocker.h"

namespace board {

class FlamthrowerCubeBlocker final : public ObstacleBlocker {
 public:
  explicit FlamthrowerCubeBlocker(int id) : ObstacleBlocker(id) {}

 protected:
  void OnShown() override;
  Blocker* DestroyStage(Tiled* tiled) override;
  Blocker* DestroyAll(Tiled* tiled) override;
};

}  // namespace board
