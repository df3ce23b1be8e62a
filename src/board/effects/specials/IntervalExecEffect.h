#pragma once
// Sets off the special pieces on a list of cells, in the order of the cells, one after the other or all at
// once. Used by the lollipops for the pieces that they have made; owned by their effects.
#include <functional>
#include <vector>

#include "board/falling/Delay.h"

namespace board {

class Tiled;

class IntervalExecEffect {
 public:
  // The first goes off now. `done` is called in a later step, when all have played out.
  void Start(std::vector<Tiled*> tileds, float interval, std::function<void()> done);
  void Stop() { m_timer.Stop(); }

 private:
  void FireDue();
  void Fire(Tiled& tiled);

  std::vector<Tiled*> m_tileds;
  size_t m_next = 0;
  int m_running = 0;
  float m_interval = 0, m_wait = 0;  // seconds
  Delay m_timer;
};

}  // namespace board
