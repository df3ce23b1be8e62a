#pragma once
// A cupboard with ten cakes. Every hit takes one, in each of its cells by itself.
#include "board/blockers/core/FilledBoxBlocker.h"

namespace board {

class SweetCakesBlocker final : public FilledBoxBlocker {
 public:
  explicit SweetCakesBlocker(int id) : FilledBoxBlocker(id) {}
  void OnCreated(const config::LevelBlockData* saved) override;
  Blocker* DestroyCom(MultiTiledComBlocker& part) override;

 protected:
  void GenerateMultiTiledComBlocker(Tiled& tiled) override {
    AddCom<CommonDestroyableMultiComBlocker>(tiled);
  }
  void OnShown() override;

 private:
  int m_taken = 0;
};

}  // namespace board
