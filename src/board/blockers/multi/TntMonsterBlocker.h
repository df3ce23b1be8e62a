#pragma once
// Full of pieces of its colour, it blows up the whole board.
#include "board/blockers/core/CollectorBlocker.h"
#include "board/blockers/core/IdleClips.h"
#include "board/effects/EffectController.h"

namespace board {

class TntMonsterBlocker final : public CollectorBlocker {
 public:
  explicit TntMonsterBlocker(int id) : CollectorBlocker(id) {}
  void LayOver(Tiled& anchor) override;
  void OnDestroyObj(bool isQuit) override;

 protected:
  void OnShown() override;
  int Rank() const override { return 2; }
  int UsualCount() const override { return 18; }
  void OnCollected(int missing) override;
  void OnFull() override;

 private:
  void ChangeColor();
  void Explode();
  EffectData m_effData;
  Delay m_playEffectTimer;
  IdleClips m_idle;
};

}  // namespace board
