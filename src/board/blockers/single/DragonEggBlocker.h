#pragma once
// An egg that falls with the pieces and cracks with each hit. At last a dragon flies out, onto another cell.
#include "board/blockers/core/SpoutBaseBlocker.h"

namespace board {

class DragonEggBlocker final : public SpoutBaseBlocker {
 public:
  explicit DragonEggBlocker(int id) : SpoutBaseBlocker(id) {}
  bool CountsAsDrop(int dropId) const override;  // as the dragon that is in it
  bool IsDecrTargetCountOnDestroy() const override { return false; }
  bool IsSpecialMatchTarget(int targetId) const override;

 protected:
  Blocker* DestroyStage(Tiled* tiled) override;
  Blocker* DestroyAll(Tiled* tiled) override;
  const Style& GetStyle() const override;
  engine::Node* FigureFor(const Tiled& to) override;
  void OnPopSucCallBack(Tiled& tiled, int childId) override;
  void OnPopSuccessEnd() override { End(); }
  void OnPopFailCallBack() override;
};

}  // namespace board
