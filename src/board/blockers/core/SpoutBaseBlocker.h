#pragma once
// Base of the spawners of one cell. A kind says in Destroy when it pops, and in its Style how.
#include "board/blockers/core/Blocker.h"
#include "board/blockers/core/Spout.h"

namespace board {

class SpoutBaseBlocker : public Blocker, public Spout {
 public:
  void Reborn(int id, int parent) override {
    Blocker::Reborn(id, parent);
    ResetPop();
  }
  void DecrHP() override {
    if (!IsGone()) Blocker::DecrHP();  // none while it throws
  }

 protected:
  explicit SpoutBaseBlocker(int id) : Blocker(id), Spout(static_cast<Blocker&>(*this)) {}
  Blocker* DestroyAll(Tiled* tiled) override {
    CurHP = 0;
    return DestroyStage(tiled);
  }
};

}  // namespace board
