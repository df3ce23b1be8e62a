#pragma once
// The one thread for all that works quietly beside the game and is in no hurry: reports, their database, what
// experiments keep.
//
//   core::SerialQueue::Post([record] { Write(record); });
//   core::SerialQueue::Post([] { Retry(); }, 10);           // seconds; the player's clock has no say
//   auto read = [path] { return ReadRows(path); };          // has a name: see engine/loop/Task.h
//   auto rows = co_await core::SerialQueue::Run(read);      // the result, or the failure, on the main thread
//
// From any thread. One action runs at a time: the one due first, and of those due together the one posted first.
// One that fails is logged, and the next one runs.
#include <functional>
#include <future>
#include <memory>

#include "engine/loop/Task.h"

namespace core {

class SerialQueue {
 public:
  static void Post(std::function<void()> action, double delay = 0);

  template <class Work>
  static auto Run(Work work, [[maybe_unused]] engine::CancelToken owner = {})
      -> engine::Task<decltype(work())> {
    auto task = std::make_shared<std::packaged_task<decltype(work())()>>(std::move(work));
    auto result = task->get_future();
    Post([task] { (*task)(); });
    task = nullptr;
    auto isThere = [&result] {
      return result.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
    };
    co_await engine::Until(isThere);
    co_return result.get();
  }

  // Empties it, when the game ends: all that waits runs now, in its order and whatever its delay. What these
  // want to have done later is dropped.
  static void Finish();
};

}  // namespace core
