#pragma once
// Something that happens later in the level, in its fixed step: `m_shakeTimer.Start(0.1f, [this] { Shake();
// })`. Owned by whatever it belongs to and ends with it. Starting it again forgets the earlier one.
#include <functional>

#include "board/falling/FallingHold.h"

namespace core {
class Timer;
}

namespace board {

class Delay {
 public:
  Delay() = default;
  ~Delay() { Stop(); }
  Delay(const Delay&) = delete;
  Delay& operator=(const Delay&) = delete;

  void Start(float seconds, std::function<void()> then);
  void StartHolding(float seconds, std::function<void()> then);  // and the board can't rest before
  void StartWhen(std::function<bool()> condition, std::function<void()> then);  // asked once a step
  void StartEach(std::function<bool()> step);  // every step, until it says no
  void Stop();
  explicit operator bool() const;  // still to come

 private:
  void Take(core::Timer* timer);

  core::Timer* m_timer = nullptr;
  int m_level = 0;  // in which it was started: all timers end with theirs
  FallingHold m_hold;
};

// The same for what belongs to nobody but the level.
void After(float seconds, std::function<void()> then);

}  // namespace board
