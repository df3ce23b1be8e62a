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
  void OnDestroyObj(bool isQuit) override {
    StopPop();
    Blocker::OnDestroyObj(isQuit);
  }
  Blocker* OnRealDestroy(Tiled* tiled) override {
    if (IsDestroy() || IsTabDestroy) return this;
    CurHP = 0;
    return Destroy(tiled);
  }

 protected:
  explicit SpoutBaseBlocker(int id) : Blocker(id), Spout(static_cast<Blocker&>(*this)) {}
};

}  // namespace board
