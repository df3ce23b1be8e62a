/*
 * Runs steps one at a time. The running step stays at the front until its seconds are over, so a
 * size of one after Add means that nothing was running.
 */
#include "board/blockers/core/HitQueue.h"

namespace board {

int HitQueue::Left() const { return m_life ? int(m_steps.size()) : 0; }

void HitQueue::Add(std::function<float()> begin, std::function<void()> end) {
  // Left is also 0 when the owner's earlier life is over; its leftover steps are dropped here.
  if (Left() == 0) m_steps.clear();
  m_life = &m_owner;
  m_steps.push_back({std::move(begin), std::move(end)});
  if (m_steps.size() == 1) BeginNext();
}

void HitQueue::BeginNext() {
  m_timer.StartHolding(m_steps.front().begin(), [this] {
    const Step ended = std::move(m_steps.front());
    m_steps.pop_front();
    ended.end();
    if (Left() > 0) BeginNext();
  });
}

}  // namespace board
