#pragma once
// A bubble with a piece inside, a penguin for instance. It falls, but can't be swapped. A hit pops it, those
// that touch it pop in turn, and the pieces are free.
#include "board/blockers/single/JellyBlocker.h"

namespace board {

class SpecialBubbleBlock final : public JellyBlocker {
 public:
  explicit SpecialBubbleBlock(int id) : JellyBlocker(id) {}
  void Reborn(int id, int parent) override;
  void StopFalling(Direction toDir) override;

 protected:
  Blocker* DestroyStage(Tiled* tiled) override;
  Blocker* DestroyAll(Tiled* tiled) override;

 private:
  bool m_isStopAround = false;  // it pops alone
};

}  // namespace board
