#pragma once
// A bag of cats. Three of them jump out, and it fills again as long as the level wants more.
#include "board/blockers/core/MultiTiledSpoutBlocker.h"

namespace board {

class CatBagBlocker final : public MultiTiledSpoutBlocker {
 public:
  explicit CatBagBlocker(int id) : MultiTiledSpoutBlocker(id) {}
  bool IsSpecialMatchTarget(int targetId) const override;

 protected:
  const Style& GetStyle() const override;
  std::vector<Tiled*> ChooseTargets() override;
  float FlyTime(const Tiled& to) const override;
  int HitSound(int hitsLeft) const override;
  bool IsClosed() const override;
  int CloseSound() const override { return 792; }
  void Close() override;
  void OnPopSuccessEnd() override {}  // it stays
};

}  // namespace board
