#pragma once
// A walnut that falls with the pieces. Each hit opens it further.
#include "board/blockers/core/ObstacleBlocker.h"

namespace board {

class WalnutBlocker final : public ObstacleBlocker {
 public:
  explicit WalnutBlocker(int id) : ObstacleBlocker(id) {}
  void StartFalling() override;
  void OnPlayDropEndAnimation(Direction dir) override;

 protected:
  Blocker* DestroyStage(Tiled* tiled) override;

 private:
  int LayerAnimIndex() const;  // 1 when it is whole
};

}  // namespace board
