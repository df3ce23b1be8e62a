#pragma once
// Carries work from other threads to the main thread, where all game logic runs. Drained once in every fixed
// step; an action queued while it drains waits for the next one.
#include <cstdint>
#include <functional>
#include <memory>

#include "core/SingletonBase.h"

namespace core {

class ActionManager : public SingletonBase<ActionManager> {
 public:
  ActionManager();
  ~ActionManager();
  // From any thread. The delay is in ticks of 100 nanoseconds.
  static void QueueOnMainThread(std::function<void()> action, int64_t timeDelay = 0);
  void OnUpdate();  // runs what is due, in the order in which it was queued; a failure is logged

 private:
  struct Queue;
  std::unique_ptr<Queue> m_queue;
};

}  // namespace core
