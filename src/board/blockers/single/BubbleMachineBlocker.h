#pragma once
// Used up, it waits until the board has settled and then blows bubbles over some pieces. It stops for good
// once the level has all the bubbles that it wants.
#include "board/blockers/core/ChargedSpoutBlocker.h"

namespace board {

class BubbleMachineBlocker final : public ChargedSpoutBlocker {
 public:
  explicit BubbleMachineBlocker(int id) : ChargedSpoutBlocker(id) {}
  int NormalPopCount() const override;
  void OnTargetCollectComplete(int targetId) override;

 protected:
  const Style& GetStyle() const override;
  void SetOff() override;
  std::vector<Tiled*> ChooseTargets() override { return {}; }  // the move does, as soon as the board rests
  bool IsClosed() const override;
  int CloseSound() const override { return 406; }
};

}  // namespace board
