#pragma once
// A hungry monster in a piece's colour, and matched like one. It eats what hits it. Full, it bursts and
// clears its row and its column; then another one wakes up in the place of a plain piece.
#include "board/blockers/core/HitCountBlocker.h"

namespace board {

class GreedyMonsterBlocker final : public HitCountBlocker {
 public:
  explicit GreedyMonsterBlocker(int id) : HitCountBlocker(id) {}
  void Reborn(int id, int parent) override;
  void OnBoardBuilt() override;
  void Remember(BlockerMemory& memory) override;
  int Color() const override { return m_currentColor; }
  bool ChangeColor(int color) override;
  void DecrHP() override;

 protected:
  Blocker* DestroyStage(Tiled* tiled) override;
  void OnShown() override;

 private:
  void Burst();
  static void ReBornGreedyMon();

  int m_currentColor = 0;
};

}  // namespace board
