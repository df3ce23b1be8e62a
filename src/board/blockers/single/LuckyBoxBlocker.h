#pragma once
// A surprise that waits among the pieces, until one beside it is matched.
#include "board/blockers/core/IdleClips.h"
#include "board/blockers/core/ObstacleBlocker.h"

namespace board {

class LuckyBoxBlocker final : public ObstacleBlocker {
 public:
  explicit LuckyBoxBlocker(int id) : ObstacleBlocker(id) {}

 protected:
  void OnShown() override {
    ObstacleBlocker::OnShown();
    m_idle.Start({"ele_anim_gift_idle"});
  }

 private:
  IdleClips m_idle{*this};
};

}  // namespace board
