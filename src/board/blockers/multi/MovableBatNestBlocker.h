#pragma once
// A nest that nothing breaks. It falls with the pieces, and at the end of its way, where an arrow waits for it, it
// flies off and lets out bats.
#include "board/blockers/core/MovableMultitiledBlocker.h"
#include "board/blockers/core/Spout.h"

namespace board {

class MovableBatNestBlocker final : public MovableMultitiledBlocker, public Spout {
 public:
  explicit MovableBatNestBlocker(int id)
      : MovableMultitiledBlocker(id), Spout(static_cast<Blocker&>(*this)) {}
  void Reborn(int id, int parent) override;
  void OnBoardBuilt() override;
  void StopFalling(Direction toDir) override;
  void OnPlayDropEndAnimation(Direction dir) override;

 protected:
  const Style& GetStyle() const override;
  void OnPopSuccessEnd() override { End(); }
  void OnPopFailEnd() override;

 private:
  void FlyOff();
  Timer m_departure{*this};
};

}  // namespace board
