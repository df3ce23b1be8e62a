#pragma once
// Hits that come faster than an obstacle can answer them: one step after the other, and the board waits for
// the last. A member of an obstacle over several cells:
//
//   HitQueue m_hits{*this};
//   m_hits.Add([this] { return BeginStep(); }, [this] { EndStep(); });      its seconds; and once they are
//   over
#include <deque>
#include <functional>

#include "board/blockers/core/MultiTiledBlocker.h"

namespace board {

class HitQueue {
 public:
  explicit HitQueue(MultiTiledBlocker& owner) : m_owner(owner), m_timer(owner) {}
  void Add(std::function<float()> begin, std::function<void()> end);
  int Left() const;  // steps that have not ended, the running one included

 private:
  struct Step {
    std::function<float()> begin;
    std::function<void()> end;
  };
  void BeginNext();

  MultiTiledBlocker& m_owner;
  BlockerRef m_life;  // of the owner, as the steps came
  std::deque<Step> m_steps;
  MultiTiledBlocker::Timer m_timer;
};

}  // namespace board
