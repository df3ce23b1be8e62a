#pragma once
// Base of the spawners of one cell. A kind says in DestroyStage when it pops, and in its Style how.
#include "board/blockers/core/Blocker.h"
#include "board/blockers/core/Spout.h"

namespace board {

template <class Throwing>  // Spout, or one that knows more: ChargedSpout
class SpoutBlockerOf : public Blocker, public Throwing {
 public:
  void Reborn(int id, int parent) override {
    Blocker::Reborn(id, parent);
    Throwing::ResetPop();
  }
  void DecrHP() override {
    if (!IsGone()) Blocker::DecrHP();  // none while it throws
  }

 protected:
  explicit SpoutBlockerOf(int id) : Blocker(id), Throwing(static_cast<Blocker&>(*this)) {}
  Blocker* DestroyAll(Tiled* tiled) override {
    CurHP = 0;
    return DestroyStage(tiled);
  }
};

using SpoutBaseBlocker = SpoutBlockerOf<Spout>;

}  // namespace board
