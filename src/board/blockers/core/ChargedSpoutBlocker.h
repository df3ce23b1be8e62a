#pragma once
// Base of the spawners of one cell that stay, and throw again and again.
#include "board/blockers/core/ChargedSpout.h"
#include "board/blockers/core/SpoutBaseBlocker.h"

namespace board {

class ChargedSpoutBlocker : public SpoutBlockerOf<ChargedSpout> {
 public:
  bool CheckSquareTarget() const override { return !IsGone() && !IsClosed(); }
  bool TakesBoosters() const override { return !IsClosed() && SpoutBlockerOf::TakesBoosters(); }
  void DecrHP() override {
    if (!IsClosed()) SpoutBlockerOf::DecrHP();
  }

 protected:
  explicit ChargedSpoutBlocker(int id) : SpoutBlockerOf(id) {}
  void OnShown() override { ShowStage(); }
  Blocker* DestroyStage(Tiled* /*tiled*/) override {
    AnswerHit();
    return this;
  }
};

}  // namespace board
