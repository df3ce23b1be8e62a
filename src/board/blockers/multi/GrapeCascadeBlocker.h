#pragma once
// A press that fills with grapes and then pours their juice over the board. Some have doors that must be
// opened first.
#include "board/blockers/core/MultiTiledSpoutBlocker.h"

namespace board {

class GrapeCascadeBlocker final : public MultiTiledSpoutBlocker {
 public:
  explicit GrapeCascadeBlocker(int id) : MultiTiledSpoutBlocker(id) {}

 protected:
  const Style& GetStyle() const override;
  std::vector<Tiled*> ChooseTargets() override;
  int FullHits() const override { return 7; }  // with both doors
  int HitSound(int hitsLeft) const override;
  void OnPopSucCallBack(Tiled& tiled, int childId) override;
};

}  // namespace board
