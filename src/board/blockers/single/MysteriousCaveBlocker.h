#pragma once
// Each third hit lets grass out, which grows on three floors. It closes once the level has all the grass that
// it wants.
#include "board/blockers/core/ChargedSpoutBlocker.h"

namespace board {

class MysteriousCaveBlocker final : public ChargedSpoutBlocker {
 public:
  explicit MysteriousCaveBlocker(int id) : ChargedSpoutBlocker(id) {}

 protected:
  const Style& GetStyle() const override;
  std::vector<Tiled*> ChooseTargets() override;
  int HitSound(int /*hitsLeft*/) const override { return 497; }
  int CloseSound() const override { return 496; }
  void OnPopSucCallBack(Tiled& tiled, int childId) override;
};

}  // namespace board
