/*
 * Threads add actions to staged under the mutex; OnUpdate merges them behind those still waiting,
 * runs what is due and keeps the rest.
 */
#include "core/ActionManager.h"

#include <chrono>
#include <mutex>
#include <vector>

#include "engine/base/Guard.h"

namespace core {
namespace {

using Clock = std::chrono::steady_clock;  // the player may set the other one back

struct Action {
  std::function<void()> run;
  Clock::time_point due;
};

}  // namespace

struct ActionManager::Queue {
  std::mutex mutex;
  std::vector<Action> staged;   // guarded by the mutex
  std::vector<Action> waiting;  // the main thread's own
};

ActionManager::ActionManager() : m_queue(std::make_unique<Queue>()) {}
ActionManager::~ActionManager() = default;

void ActionManager::QueueOnMainThread(std::function<void()> action, int64_t timeDelay) {
  using Ticks = std::chrono::duration<int64_t, std::ratio<1, 10'000'000>>;
  // One tick is a ten-millionth of a second, so 5,000,000 is half a second.
  Clock::time_point due = Clock::now() + std::chrono::duration_cast<Clock::duration>(Ticks(timeDelay));
  Queue& queue = *Instance().m_queue;
  std::lock_guard lock(queue.mutex);
  queue.staged.push_back({std::move(action), due});
}

void ActionManager::OnUpdate() {
  Queue& queue = *m_queue;
  // The older actions go in first, which keeps the order of queueing.
  std::vector<Action> actions = std::move(queue.waiting);
  {
    // The lock ends before the actions run, so an action may itself queue another without a
    // deadlock.
    std::lock_guard lock(queue.mutex);
    for (Action& action : queue.staged) actions.push_back(std::move(action));
    queue.staged.clear();
  }
  if (actions.empty()) return;
  Clock::time_point now = Clock::now();
  for (Action& action : actions) {
    if (action.due <= now) {
      engine::Guarded("queued action", action.run);
    } else {
      queue.waiting.push_back(std::move(action));
    }
  }
}

}  // namespace core
