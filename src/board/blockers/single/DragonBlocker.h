#pragma once
// A small dragon that has come out of its egg. It moves and leaves as a penguin does.
#include "board/blockers/single/PenguinBlocker.h"

namespace board {

class DragonBlocker final : public PenguinBlocker {
 public:
  explicit DragonBlocker(int id) : PenguinBlocker(id) {}

 protected:
  Sounds GetSounds() const override { return {20020, 20014}; }
};

}  // namespace board
