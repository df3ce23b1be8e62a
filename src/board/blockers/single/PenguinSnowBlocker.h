#pragma once
// A penguin that wants off the board, like its brothers. Where it leaves it shoots up through its whole
// column, and snow falls on every cell that it passes.
#include "board/blockers/core/ITouchable.h"
#include "board/blockers/core/ObstacleBlocker.h"

namespace board {

class PenguinSnowBlocker final : public ObstacleBlocker, public ITouchable {
 public:
  explicit PenguinSnowBlocker(int id) : ObstacleBlocker(id) {}
  void OnTouched() override;
  void StartFalling() override;
  void StopFalling(Direction toDir) override;
  int GetCollectTargetId() const override { return BlockerID::snow_ground_a_id; }
  bool IsSpecialMatchTarget(int targetId) const override;
  bool DecrNeedTargetCount() override;  // it brings the target; whether it flies

 protected:
  void OnShown() override;

 private:
  void FlyUp(const std::vector<Tiled*>& column) const;
};

}  // namespace board
