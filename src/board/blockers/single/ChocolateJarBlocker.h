#pragma once
// A jar of chocolate that falls with the pieces. The second hit breaks it, and it spills over the nine cells
// around.
#include "board/blockers/core/HitCountBlocker.h"

namespace board {

class ChocolateJarBlocker final : public HitCountBlocker {
 public:
  explicit ChocolateJarBlocker(int id) : HitCountBlocker(id) {}

 protected:
  Blocker* DestroyStage(Tiled* tiled) override;

 private:
  void Spill();
};

}  // namespace board
