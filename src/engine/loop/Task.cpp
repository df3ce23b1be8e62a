#include "engine/loop/Task.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/base/Guard.h"
#include "engine/loop/Time.h"

namespace engine {
namespace {

struct Waiting {
  std::coroutine_handle<> task;
  std::function<bool()> ready;
};
std::vector<Waiting> s_waiting;

std::mutex s_mainMutex;
std::vector<std::function<void()>> s_forMain;

// A few threads that live as long as the program.
class Pool {
 public:
  static Pool& Instance() {
    static Pool& pool = *new Pool;  // its threads may still run while statics are destroyed
    return pool;
  }
  void Run(std::function<void()> work) {
    {
      std::lock_guard lock(m_mutex);
      m_work.push_back(std::move(work));
      ++m_open;
    }
    m_wake.notify_one();
  }
  void Finish() {
    std::unique_lock lock(m_mutex);
    m_idle.wait(lock, [this] { return m_open == 0; });
  }

 private:
  Pool() {
    unsigned threads = std::clamp(std::thread::hardware_concurrency(), 2u, 4u);
    for (unsigned i = 0; i < threads; ++i) std::thread([this] { Serve(); }).detach();
  }
  void Serve() {
    std::unique_lock lock(m_mutex);
    for (;;) {
      m_wake.wait(lock, [this] { return !m_work.empty(); });
      auto work = std::move(m_work.front());
      m_work.pop_front();
      lock.unlock();
      Guarded("work on the pool", work);
      work = nullptr;  // what it holds goes before anybody hears that it is done
      lock.lock();
      if (--m_open == 0) m_idle.notify_all();
    }
  }

  std::mutex m_mutex;
  std::condition_variable m_wake, m_idle;
  std::deque<std::function<void()>> m_work;
  int m_open = 0;
};

}  // namespace

void LogUnobserved(std::exception_ptr error) {
  Guarded("task", [&] { std::rethrow_exception(error); });
}

void ResumeWhen(std::coroutine_handle<> task, std::function<bool()> ready) {
  s_waiting.push_back({task, std::move(ready)});
}

Wait NextFrame(CancelToken owner) {
  return {[] { return true; }, std::move(owner)};
}

Wait Seconds(float seconds, CancelToken owner) {
  // Half a microsecond of grace, so that sums of steps are not a step late.
  return {[end = Time::Scaled() + seconds - 5e-7] { return Time::Scaled() >= end; }, std::move(owner)};
}

Wait RealSeconds(float seconds, CancelToken owner) {
  return {[end = Time::Real() + seconds] { return Time::Real() >= end; }, std::move(owner)};
}

Wait Until(std::function<bool()> condition, CancelToken owner) {
  return {std::move(condition), std::move(owner)};
}

WaitOrTimeout Until(std::function<bool()> condition, float timeout, CancelToken owner) {
  auto met = std::make_unique<bool>(false);
  WaitOrTimeout wait;
  wait.met = met.get();
  wait.owner = std::move(owner);
  wait.ready = [condition = std::move(condition), met = met.get(), end = Time::Real() + timeout] {
    return (*met = condition()) || Time::Real() >= end;
  };
  wait.holder = std::move(met);
  return wait;
}

void RunTasks() {
  std::vector<std::function<void()>> forMain;
  {
    std::lock_guard lock(s_mainMutex);
    forMain.swap(s_forMain);
  }
  for (auto& work : forMain) Guarded("work handed to the main thread", work);

  // A resumed task may wait again: that is asked in the next run.
  std::vector<Waiting> waiting = std::exchange(s_waiting, {});
  std::vector<Waiting> still;
  for (Waiting& each : waiting) {
    bool ready = true;
    // A condition that fails counts as met, so that its task is not stuck for good.
    Guarded("a task's condition", [&] { ready = each.ready(); });
    if (ready) {
      each.task.resume();
    } else {
      still.push_back(std::move(each));
    }
  }
  if (!s_waiting.empty()) std::move(s_waiting.begin(), s_waiting.end(), std::back_inserter(still));
  s_waiting = std::move(still);
}

void DropTasks() {
  s_waiting.clear();
  std::lock_guard lock(s_mainMutex);
  s_forMain.clear();
}

void RunOnPool(std::function<void()> work) { Pool::Instance().Run(std::move(work)); }

void RunOnMain(std::function<void()> work) {
  std::lock_guard lock(s_mainMutex);
  s_forMain.push_back(std::move(work));
}

void FinishPool() { Pool::Instance().Finish(); }

}  // namespace engine
