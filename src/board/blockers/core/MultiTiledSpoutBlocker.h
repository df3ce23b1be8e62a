#pragma once
// Base of the spawners over several cells. They throw once and are gone, unless a kind says otherwise.
#include "board/blockers/core/ChargedSpout.h"
#include "board/blockers/core/MultiTiledBlocker.h"

namespace board {

class MultiTiledSpoutBlocker : public MultiTiledBlocker, public ChargedSpout {
 public:
  void Reborn(int id, int parent) override;
  void DecrHP() override;
  Blocker* DestroyCom(MultiTiledComBlocker& part) override;
  Blocker* RealDestroyCom(MultiTiledComBlocker& part) override;
  bool CheckSquareTarget() const override { return !IsGone() && !IsClosed(); }

 protected:
  explicit MultiTiledSpoutBlocker(int id)
      : MultiTiledBlocker(id), ChargedSpout(static_cast<Blocker&>(*this)) {}
  void OnShown() override { ShowStage(); }
  void SetHits(int hits) override;
  void OnPopSuccessEnd() override { End(); }
};

}  // namespace board
