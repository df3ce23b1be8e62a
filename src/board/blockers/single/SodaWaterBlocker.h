#pragma once
// A shaken bottle. Its last hit pops the cork, which crushes everything up to the edge of the board.
#include "board/blockers/core/ObstacleBlocker.h"
#include "board/effects/EffectController.h"

namespace board {

class SodaWaterBlocker final : public ObstacleBlocker {
 public:
  explicit SodaWaterBlocker(int id) : ObstacleBlocker(id) {}
  void OnCreated(const config::LevelBlockData* saved) override;
  void Remember(BlockerMemory& memory) override;

 protected:
  Blocker* DestroyStage(Tiled* tiled) override;
  void OnShown() override;

 private:
  void CheckDestroyLine();

  Direction m_Dir = Direction::Up;  // where the neck points
  EffectData m_effData;
};

}  // namespace board
