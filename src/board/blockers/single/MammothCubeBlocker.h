#pragma once
// A stack of firewood. Each hit throws a log to a mammoth that still wants some; when none does, all stacks
// leave the board.
#include "board/blockers/core/ObstacleBlocker.h"

namespace board {

class MammothCubeBlocker final : public ObstacleBlocker {
 public:
  explicit MammothCubeBlocker(int id) : ObstacleBlocker(id) {}
  void Reborn(int id, int parent) override;
  void DecrHP() override { MarkHit(); }  // it never wears down

 protected:
  Blocker* DestroyStage(Tiled* tiled) override;
  Blocker* DestroyAll(Tiled* tiled) override { return DestroyStage(tiled); }

 private:
  void Give();
  static void RemoveAll();

  int m_given = 0;  // by hits whose log has not left yet
};

}  // namespace board
