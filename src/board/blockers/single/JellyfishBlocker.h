#pragma once
// A jellyfish that falls with the pieces. Hits charge it; then it strikes many cells at once.
#include "board/blockers/core/HitCountBlocker.h"
#include "board/effects/EffectController.h"

namespace board {

class JellyfishBlocker final : public HitCountBlocker {
 public:
  explicit JellyfishBlocker(int id) : HitCountBlocker(id) {}
  void DecrHP() override;

 protected:
  Blocker* DestroyStage(Tiled* tiled) override;

 private:
  void CheckFly();
  std::vector<Tiled*> FindPopTileds() const;
  void OnEffectCtrlCallback();

  std::vector<Tiled*> m_popTiledLst;
  EffectData m_effData;
};

}  // namespace board
