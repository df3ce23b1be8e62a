/*
 * Runs posted actions one at a time on a single detached thread. Post files an action in a map
 * under its due time and wakes the thread; Serve takes the earliest, runs it with the mutex
 * released and looks again. Finish raises a flag under which due times no longer count, and blocks
 * until the map is empty and nothing runs.
 */
#include "core/SerialQueue.h"

#include <chrono>
#include <condition_variable>
#include <map>
#include <mutex>
#include <thread>

#include "engine/base/Guard.h"

namespace core {
namespace {

using Clock = std::chrono::steady_clock;

class Worker {
 public:
  static Worker& Instance() {
    static Worker& worker = *new Worker;  // its thread may still run while statics are destroyed
    return worker;
  }

  void Post(std::function<void()> action, double delay) {
    const auto wait = std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(delay));
    {
      std::lock_guard lock(m_mutex);
      // Otherwise an action that posts itself again with a delay would keep Finish waiting for
      // ever.
      if (m_isFinishing && delay > 0) return;
      // A multimap keeps equal keys in the order of insertion; a negative delay counts as zero.
      m_waiting.emplace(Clock::now() + std::max(wait, Clock::duration::zero()), std::move(action));
    }
    m_wake.notify_one();
  }

  // Not to be called from an action of this queue: m_isBusy stays true until that action returns,
  // so the wait would never end.
  void Finish() {
    std::unique_lock lock(m_mutex);
    m_isFinishing = true;
    m_wake.notify_one();
    m_idle.wait(lock, [this] { return m_waiting.empty() && !m_isBusy; });
    m_isFinishing = false;
  }

 private:
  Worker() {
    std::thread([this] { Serve(); }).detach();
  }
  void Serve() {
    std::unique_lock lock(m_mutex);
    for (;;) {
      if (m_waiting.empty()) {
        m_idle.notify_all();
        m_wake.wait(lock);
      } else if (const auto due = m_waiting.begin()->first; !m_isFinishing && due > Clock::now()) {
        m_wake.wait_until(lock, due);
      } else {
        auto action = std::move(m_waiting.extract(m_waiting.begin()).mapped());
        m_isBusy = true;
        // The action may call Post, which takes the same mutex.
        lock.unlock();
        engine::Guarded("quiet work", action);
        action = nullptr;  // what it holds goes before anybody hears that it is done
        lock.lock();
        m_isBusy = false;
      }
    }
  }

  std::mutex m_mutex;
  std::condition_variable m_wake, m_idle;
  std::multimap<Clock::time_point, std::function<void()>> m_waiting;
  bool m_isBusy = false, m_isFinishing = false;
};

}  // namespace

void SerialQueue::Post(std::function<void()> action, double delay) {
  Worker::Instance().Post(std::move(action), delay);
}
void SerialQueue::Finish() { Worker::Instance().Finish(); }

}  // namespace core
