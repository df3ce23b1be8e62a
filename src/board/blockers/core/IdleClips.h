#pragma once
// Small signs of life of an obstacle that waits: every few seconds one of several clips, by lot. Looks only.
// Owned by the obstacle, which starts it once it is shown.
#include <string_view>
#include <vector>

#include "board/Delay.h"

namespace board {

class Blocker;

class IdleClips {
 public:
  void Start(Blocker& blocker, std::vector<std::string_view> clips);
  void Stop() { m_timer.Stop(); }

 private:
  Delay m_timer;
};

}  // namespace board
