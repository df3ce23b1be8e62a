#pragma once
// A box with four macarons. The first hit opens it. Then a match of a macaron's colour beside the box takes
// that one, and any other hit takes one by lot. Each counts for the target.
#include <array>

#include "board/blockers/core/FilledBoxBlocker.h"

namespace board {

class MacaronBoxComBlocker;

class MacaronBoxBlocker final : public FilledBoxBlocker {
 public:
  explicit MacaronBoxBlocker(int id) : FilledBoxBlocker(id) {}
  void Reborn(int id, int parent) override;
  void Remember(BlockerMemory& memory) override;
  void LayOver(Tiled& anchor) override;
  Blocker* DestroyCom(MultiTiledComBlocker& part) override;
  Blocker* RealDestroyCom(MultiTiledComBlocker& part) override;
  bool IsDecrTargetCountOnDestroy() const override { return false; }
  bool CheckMulSelectWithSquare() const override;

  bool IsOnLock() const { return !m_isOpen; }
  void OnMatchBeside(MacaronBoxComBlocker& part, bool isSameColor, int guid, int color);

 protected:
  void GenerateMultiTiledComBlocker(Tiled& tiled) override;
  void OnShown() override;

 private:
  MacaronBoxComBlocker& At(int index) const;
  std::vector<int> MacaronsLeft() const;
  void Open();
  void TakeMacaron(int index);

  bool m_isOpen = false;
  std::array<int, kMostThings> m_colors;  // of its macarons; 0 once one is out, -1 as the level says
  int m_chosen = -1;                      // which the running hit takes; -1: one by lot
};

class MacaronBoxComBlocker final : public MultiTiledDestroyableComBlocker {
 public:
  explicit MacaronBoxComBlocker(int id) : MultiTiledDestroyableComBlocker(id) {}
  int Color() const override { return m_macaronColor; }
  void SetMacaronComColor(int color) { m_macaronColor = color; }  // 0 once it is out
  bool HasSpecialTriggerAroundDestroy() const override { return true; }
  void SpecialTriggerAroundDestroy(bool isSameColor, int guid, int color) override;

 private:
  int m_macaronColor = 0;
};

}  // namespace board
