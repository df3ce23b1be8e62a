#pragma once
// Obstacles of one cell that take several hits under one id, with a picture for each (StageIcon.h). They fall
// with the pieces. A kind says in DestroyStage what the last hit does, and the others.
#include "board/blockers/core/Blocker.h"

namespace board {

class HitCountBlocker : public Blocker {
 protected:
  explicit HitCountBlocker(int id) : Blocker(id) {}
  Blocker* DestroyAll(Tiled* tiled) override;
  void OnShown() override;
  // What most do while hits are left: it shows the next picture, and the same move may hit it again.
  Blocker* Crack(int sound, std::string_view clip);
};

}  // namespace board
