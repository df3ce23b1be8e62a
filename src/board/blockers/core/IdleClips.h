#pragma once
// Small signs of life of an obstacle that waits: every few seconds one of several clips, by lot. Looks only.
// A member of the obstacle, which starts it once it is shown: IdleClips m_idle{*this};
#include <string_view>
#include <vector>

#include "board/blockers/core/Blocker.h"

namespace board {

class IdleClips {
 public:
  explicit IdleClips(Blocker& owner) : m_owner(owner), m_timer(owner) {}
  void Start(std::vector<std::string_view> clips);
  void Stop() { m_timer.Stop(); }

 private:
  Blocker& m_owner;
  Blocker::Timer m_timer;
};

}  // namespace board
