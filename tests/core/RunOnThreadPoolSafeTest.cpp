/*
 * Checks that work sent to the thread pool returns its result or exception to the main thread, and
 * that cancelling ends the waiting coroutines. A test starts coroutines, lets the pool finish and
 * runs loop steps that resume them. The log is written only by resumed coroutines, hence on the
 * main thread.
 */
#include "core/RunOnThreadPoolSafe.h"

#include <gtest/gtest.h>

#include <stdexcept>
#include <thread>

#include "engine/loop/Loop.h"

namespace {

using core::RunOnThreadPoolSafe;
using engine::Task;

struct RunOnThreadPoolSafeTest : testing::Test {
  std::string log;
  void SetUp() override { engine::Loop::Reset(), RunOnThreadPoolSafe::Reset(); }
  void TearDown() override { engine::Loop::Reset(), RunOnThreadPoolSafe::Reset(); }

  template <class Work>
  Task<> Try(Work work) {
    try {
      co_await RunOnThreadPoolSafe::Run(work);
      log += "done ";
    } catch (const engine::Cancelled&) {
      log += "cancelled ";
    } catch (const std::exception& e) {
      log += std::string(e.what()) + " ";
    }
  }
  // The order matters: the work must be over before the steps, which bring its outcome back to the
  // main thread.
  void Finish() {
    engine::FinishPool();
    engine::Loop::RunSteps(2);
  }
};

TEST_F(RunOnThreadPoolSafeTest, ResultsAndFailuresComeBackToTheMainThread) {
  std::thread::id main = std::this_thread::get_id(), ran, back;
  [](auto& ran, auto& back) -> Task<> {
    ran = co_await RunOnThreadPoolSafe::Run([] { return std::this_thread::get_id(); });
    back = std::this_thread::get_id();
  }(ran, back)
                                   .Start();
  Try([] { throw std::runtime_error("locked"); }).Start();
  Finish();
  EXPECT_NE(ran, main);
  EXPECT_EQ(back, main);
  EXPECT_EQ(log, "locked ");
}

TEST_F(RunOnThreadPoolSafeTest, AfterQuittingNothingStartsAndNobodyGoesOn) {
  std::atomic<bool> started = false, go = false, ended = false, late = false;
  Try([&] {
    started = true;
    while (!go) std::this_thread::yield();
    ended = true;
  }).Start();
  while (!started) std::this_thread::yield();
  // The first work is known to be running, so this can't just drop it from the queue. It runs to
  // its end, but its waiter is cancelled.
  RunOnThreadPoolSafe::CancelAll();
  go = true;
  // Asked for after cancelling, this work never starts, and its waiter is cancelled too.
  Try([&] { late = true; }).Start();
  Finish();
  EXPECT_TRUE(ended);
  EXPECT_FALSE(late);
  EXPECT_EQ(log, "cancelled cancelled ");
}

}  // namespace
