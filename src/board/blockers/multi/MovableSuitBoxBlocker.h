#pragma once
// A tall box that falls. Three hits open it.
#include "board/blockers/core/MovableMultitiledBlocker.h"

namespace board {

class MovableSuitBoxBlocker final : public MovableMultitiledBlocker {
 public:
  explicit MovableSuitBoxBlocker(int id) : MovableMultitiledBlocker(id) {}
  Blocker* DestroyCom(MultiTiledComBlocker& part) override;
  Blocker* RealDestroyCom(MultiTiledComBlocker& part) override;
  void OnPlayDropEndAnimation(Direction dir) override;

 protected:
  void OnShown() override;

 private:
  void PlayDestroyParticle();
};

}  // namespace board
