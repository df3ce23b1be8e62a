#pragma once
// A jar with a scroll in it that falls with the pieces. Broken, it sends the scroll to a treasure map, where
// a board is lifted.
#include "board/blockers/core/ObstacleBlocker.h"

namespace board {

class MapJarBlocker final : public ObstacleBlocker {
 public:
  explicit MapJarBlocker(int id) : ObstacleBlocker(id) {}

 protected:
  Blocker* DestroyStage(Tiled* tiled) override;

 private:
  void ThrowScroll() const;

  Timer m_openTimer{*this};
};

}  // namespace board
