#pragma once
// The wave with which a whole-board blast destroys what it has hit: ring by ring outwards, each pushed a
// little before it breaks. The first rings go at once.
#include <functional>
#include <string_view>
#include <vector>

#include "board/blockers/core/BlockerRef.h"
#include "board/effects/views/EffectView.h"
#include "board/falling/Delay.h"

namespace board {

class SameColorExplAroundEffect {
 public:
  // About a place on the board. `change` rings go at once, the others `interval` seconds apart; `finished` is
  // called once the last is gone.
  void StartExpl(std::string_view viewName, engine::Vec3 at, const std::vector<Blocker*>& blockers,
                 int change, float interval, std::function<void()> finished);
  void Stop();

 private:
  struct Hit {
    BlockerRef blocker;
    int ring;    // counted from the inside
    float time;  // seconds from the start to its push, and then to its end
    bool isPushed = false;
  };
  bool Step();             // false once all are gone
  bool Advance(Hit& hit);  // true when it is done with
  void Push(Hit& hit);

  std::vector<Hit> m_hits;
  std::function<void()> m_finished;
  engine::Vec3 m_at;
  float m_time = 0, m_end = 0;  // since the start; not over before
  Delay m_timer;
  EffectView m_view;
};

}  // namespace board
