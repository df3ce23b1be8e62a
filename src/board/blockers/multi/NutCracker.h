#pragma once
// A yellow box of tin soldiers, of which each hit knocks one out, in each cell by itself. Then the nutcracker
// himself stands there, and takes a few hits more.
#include "board/blockers/core/FilledBoxBlocker.h"

namespace board {

class NutCracker final : public FilledBoxBlocker {
 public:
  explicit NutCracker(int id) : FilledBoxBlocker(id) {}
  Blocker* DestroyCom(MultiTiledComBlocker& part) override;
  Blocker* RealDestroyCom(MultiTiledComBlocker& part) override;

 protected:
  void GenerateMultiTiledComBlocker(Tiled& tiled) override;
  void OnShown() override;

 private:
  void KnockOutSoldiers();  // all that were hit by now
  void HitNutCracker();
  void RiseFromBox();
  int m_standing = 0;  // soldiers that are seen
};

}  // namespace board
