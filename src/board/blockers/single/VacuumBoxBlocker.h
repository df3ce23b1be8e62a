#pragma once
// A box full of dust that falls with the pieces. The second hit lets the dust out, and a vacuum cleaner takes
// it.
#include "board/blockers/core/ObstacleBlocker.h"

namespace board {

class VacuumBoxBlocker final : public ObstacleBlocker {
 public:
  explicit VacuumBoxBlocker(int id) : ObstacleBlocker(id) {}
  bool IsSpecialMatchTarget(int targetId) const override { return targetId == BlockerID::vacuum_id; }

 protected:
  Blocker* DestroyStage(Tiled* tiled) override;

 private:
  Timer m_openTimer{*this};
};

}  // namespace board
