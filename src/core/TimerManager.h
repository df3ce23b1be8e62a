#pragma once
// Delayed, repeated and conditional actions on the main thread, advanced once in every fixed step.
//
//   auto& timers = TimerManager::Instance();
//   timers.CreateTimer({.interval = 0.5f, .body = [this] { Explode(); }, .objthis = this});
//
// A new timer first ticks in the next step. A loop fires at most once in a step and never catches up. A
// callback that fails is logged and counts as run. A condition that fails counts as not met, and is asked again in each
// step, for good; that of a task counts as met.
#include <deque>
#include <memory>
#include <vector>

#include "core/SingletonBase.h"
#include "core/Timer.h"

namespace core {

class TimerManager : public SingletonBase<TimerManager> {
 public:
  TimerManager();
  ~TimerManager();
  Timer* CreateTimer(TimerData data);
  // Stops it without its end action; with needCb its body runs once more first. Refused, with a line in the
  // log, when it belongs to somebody else.
  void ForceStopTimer(Timer* timer, TimerOwner obj, bool needCb = false);
  void OnFixedUpdate();
  void OnQuit();  // stops all, when a level is left

 private:
  std::vector<std::unique_ptr<Timer>> m_all;
  std::vector<Timer*> m_timers;    // ticking, in the order of their creation
  std::vector<Timer*> m_queues;    // made since the last step
  std::deque<Timer*> m_timerPool;  // idle; taken from the front, so that an ended one rests for a while
};

}  // namespace core
