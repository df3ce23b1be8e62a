#pragma once
// A jar of chocolate that falls with the pieces. The second hit breaks it, and it spills over the nine cells
// around.
#include "board/blockers/core/Blocker.h"

namespace board {

class ChocolateJarBlocker final : public Blocker {
 public:
  explicit ChocolateJarBlocker(int id) : Blocker(id) {}

 protected:
  Blocker* DestroyStage(Tiled* tiled) override;
  Blocker* DestroyAll(Tiled* tiled) override;
  void OnShown() override;

 private:
  void Spill();
};

}  // namespace board
