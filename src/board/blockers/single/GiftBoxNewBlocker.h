#pragma once
// A parcel that turns into a special piece. The level may say which, or leave it to luck.
#include "board/blockers/core/ObstacleBlocker.h"

namespace board {

class GiftBoxNewBlocker final : public ObstacleBlocker {
 public:
  explicit GiftBoxNewBlocker(int id) : ObstacleBlocker(id) {}
  bool IsDestroyPlayCrushParticle() const override { return false; }  // it did as it opened
  // By how it starts in the level's list: a line by lot, a line across, one upright, a lollipop, a square,
  // an area bomb; below 0 any of these by lot, and 6 any but the lollipop.
  static int GetPopBlockId(int startRandomIndex);

 protected:
  Blocker* DestroyStage(Tiled* tiled) override;

 private:
  void Open();
  Timer m_openTimer{*this};
};

}  // namespace board
