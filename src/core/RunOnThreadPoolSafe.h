#pragma once
// Work that would hold up the main thread: opening databases, writing the player's data, reading large
// tables.
//
//   auto read = [path] { return ReadRows(path); };      // has a name: see engine/loop/Task.h
//   auto rows = co_await RunOnThreadPoolSafe::Run(read);
//
// The result, or the failure, comes back on the main thread. Once the game quits no further work starts, and
// whoever waits is cancelled.
#include "engine/loop/Task.h"

namespace core {

class RunOnThreadPoolSafe {
 public:
  template <class Work>
  static auto Run(Work work) -> engine::Task<decltype(work())> {
    const int cancels = StartOrThrow();
    auto result = engine::OnPool([work = std::move(work), cancels]() mutable {
      ThrowIfCancelled(cancels);
      return work();
    });
    if constexpr (std::is_void_v<decltype(work())>) {
      co_await result;
      ThrowIfCancelled(cancels);
    } else {
      auto value = co_await result;
      ThrowIfCancelled(cancels);
      co_return value;
    }
  }

  static void CancelAll();  // when the game quits; work under way runs to its end
  static void Reset();      // work may start again

 private:
  static int StartOrThrow();
  static void ThrowIfCancelled(int cancels);
};

}  // namespace core
