#pragma once
// A jar of orange jam that falls with the pieces. The first hit takes its cover off; the next one lets the
// jam out, which turns its own cell and those beside it into bags with a candy each.
#include "board/blockers/core/ObstacleBlocker.h"

namespace board {

class OrangeJamJarBlocker final : public ObstacleBlocker {
 public:
  explicit OrangeJamJarBlocker(int id) : ObstacleBlocker(id) {}

 protected:
  Blocker* DestroyStage(Tiled* tiled) override;

 private:
  void Pop();
  void Spread();

  Timer m_destroyWaitAniTimer{*this}, m_delayOtherTiledTimer{*this};
};

}  // namespace board
