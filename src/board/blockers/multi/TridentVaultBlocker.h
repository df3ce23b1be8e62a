#pragma once
// A treasure chest over two cells, upright or lying. The fourth hit frees it, and it flies to the panel.
#include "board/blockers/core/MultiTiledBlocker.h"

namespace board {

class TridentVaultBlocker final : public MultiTiledBlocker {
 public:
  explicit TridentVaultBlocker(int id) : MultiTiledBlocker(id) {}
  Blocker* DestroyCom(MultiTiledComBlocker& part) override;
  Blocker* RealDestroyCom(MultiTiledComBlocker& part) override;
  bool IsSpecialMatchTarget(int targetId) const override {
    return targetId == BlockerID::trident_vault_vertical_id;
  }
  void OnCollectSetSpecialCollectData(CollectData& flight) const override;

 protected:
  Area GetArea() const override { return IsVertical() ? Area{2, 1} : Area{1, 2}; }
  void OnShown() override;

 private:
  bool IsVertical() const { return Id() == BlockerID::trident_vault_vertical_id; }
  void PlayDestroyParticle() const;
};

}  // namespace board
