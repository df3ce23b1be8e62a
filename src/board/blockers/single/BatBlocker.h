#pragma once
// A bat that sleeps in a cup. Two hits break the cup, the third wakes the bat, and it flies to the panel.
#include "board/blockers/core/IdleClips.h"
#include "board/blockers/core/ObstacleBlocker.h"

namespace board {

class BatBlocker final : public ObstacleBlocker {
 public:
  explicit BatBlocker(int id) : ObstacleBlocker(id) {}
  void OnPlayDropEndAnimation(Direction dir) override;
  void OnCollectSetSpecialCollectData(CollectData& flight) const override;

 protected:
  Blocker* DestroyStage(Tiled* tiled) override;
  void OnShown() override;

 private:
  bool IsOutOfCup() const { return Id() == BlockerID::bat_id; }
  IdleClips m_idle{*this};
};

}  // namespace board
