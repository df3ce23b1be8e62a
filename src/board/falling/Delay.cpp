/*
 * Wraps timers of the TimerManager so that an owner can hold, restart and stop one of them. Each
 * start stops the earlier timer first and then notes the new one with its level session, which
 * tells later whether the pointer still counts. StartHolding also keeps a FallingHold until the
 * callback has returned.
 */
#include "board/falling/Delay.h"

#include "board/falling/FallingManager.h"
#include "core/TimerManager.h"

namespace board {

using core::TimerManager;
using core::TimerType;

void Delay::Start(float seconds, std::function<void()> then) {
  Stop();
  Take(TimerManager::Instance().CreateTimer({.interval = seconds,
                                             .body =
                                                 [this, then = std::move(then)] {
                                                   // Cleared before the call, so that then() finds this
                                                   // Delay free and may start it again.
                                                   m_timer = nullptr;
                                                   // The hold moves into a local and outlasts then(),
                                                   // even if that starts the Delay anew, which would
                                                   // release m_hold.
                                                   FallingHold hold = std::move(m_hold);
                                                   then();
                                                 },
                                             .objthis = this}));
}

void Delay::StartHolding(float seconds, std::function<void()> then) {
  // Taken before Start, so that it overlaps a hold from an earlier start, and stored after it,
  // because the Stop in there releases m_hold.
  FallingHold hold = FallingHold::Take();
  Start(seconds, std::move(then));
  m_hold = std::move(hold);
}

void Delay::StartWhen(std::function<bool()> condition, std::function<void()> then) {
  Stop();
  Take(TimerManager::Instance().CreateTimer({.type = TimerType::enConditionOnce,
                                             .condition = std::move(condition),
                                             .body =
                                                 [this, then = std::move(then)] {
                                                   m_timer = nullptr;
                                                   then();
                                                 },
                                             .objthis = this}));
}

void Delay::StartEach(std::function<bool()> step) {
  // The step is run as the timer's condition: while it returns true the condition is false and it
  // is asked again. Its first false ends the timer, with nothing left to do.
  StartWhen([step = std::move(step)] { return !step(); }, [] {});
}

void Delay::Take(core::Timer* timer) {
  m_timer = timer;
  m_level = FallingManager::Instance().Session();
}

// After a change of level the pointer belongs to a timer that has ended with its session, so it
// must not be used; Stop relies on this too.
Delay::operator bool() const { return m_timer && m_level == FallingManager::Instance().Session(); }

void Delay::Stop() {
  if (*this) TimerManager::Instance().ForceStopTimer(m_timer, this);
  m_timer = nullptr;
  m_hold.Release();
}

// No handle is kept, so the caller can't stop it; whatever then captures has to live until it
// runs.
void After(float seconds, std::function<void()> then) {
  TimerManager::Instance().CreateTimer({.interval = seconds, .body = std::move(then)});
}

}  // namespace board
