#pragma once
// Bakes two loaves and throws each onto two cells beside each other.
#include "board/blockers/core/MultiTiledSpoutBlocker.h"

namespace board {

class BreadMachineBlocker final : public MultiTiledSpoutBlocker {
 public:
  explicit BreadMachineBlocker(int id) : MultiTiledSpoutBlocker(id) {}

 protected:
  const Style& GetStyle() const override;
  std::vector<Tiled*> ChooseTargets() override;
  engine::Vec3 EndOf(const Tiled& to) const override;
  int IconFor(const Tiled& to, int childId) const override;
  void OnPopSucCallBack(Tiled& tiled, int childId) override;
};

}  // namespace board
