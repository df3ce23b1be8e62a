#pragma once
// A ball that charges with each hit, and at last bursts over the cells around it.
#include "board/blockers/core/ObstacleBlocker.h"
#include "board/effects/EffectController.h"

namespace board {

class EnergyBallBlocker final : public ObstacleBlocker {
 public:
  explicit EnergyBallBlocker(int id) : ObstacleBlocker(id) {}

 protected:
  Blocker* DestroyStage(Tiled* tiled) override;
  void OnShown() override;

 private:
  void Burst();

  EffectData m_effData;
  Timer m_delayAnimTimer{*this};
};

}  // namespace board
