#pragma once
// A jellyfish that falls with the pieces. Hits charge it; then it strikes many cells at once.
#include "board/blockers/core/Blocker.h"
#include "board/effects/EffectController.h"

namespace board {

class JellyfishBlocker final : public Blocker {
 public:
  explicit JellyfishBlocker(int id) : Blocker(id) {}
  void DecrHP() override;

 protected:
  Blocker* DestroyStage(Tiled* tiled) override;
  Blocker* DestroyAll(Tiled* tiled) override;
  void OnShown() override;

 private:
  void CheckFly();
  std::vector<Tiled*> FindPopTileds() const;
  void OnEffectCtrlCallback();

  std::vector<Tiled*> m_popTiledLst;
  EffectData m_effData;
};

}  // namespace board
