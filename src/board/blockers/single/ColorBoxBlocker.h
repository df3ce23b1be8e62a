#pragma once
// A box of one colour: beside it only matches of that colour count. It loses a layer with each.
#include "board/blockers/core/ObstacleBlocker.h"

namespace board {

class ColorBoxBlocker final : public ObstacleBlocker {
 public:
  explicit ColorBoxBlocker(int id) : ObstacleBlocker(id) {}
  bool HasSpecialTriggerAroundDestroy() const override { return true; }

 protected:
  Blocker* DestroyStage(Tiled* tiled) override;
  std::string EffectPath() const override;  // in its colour
};

}  // namespace board
