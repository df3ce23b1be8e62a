/*
 * Checks that posted actions run on a thread of their own in the order they fall due, and that
 * Finish drains even those whose time has not come. Where the order matters, Hold keeps that
 * thread spinning until everything is posted, so the result doesn't depend on how fast it is. What
 * is awaited through Run comes back by way of the engine's loop, which the main thread has to
 * turn.
 */
#include "core/SerialQueue.h"

#include <gtest/gtest.h>

#include <stdexcept>
#include <thread>

#include "engine/base/Log.h"
#include "engine/loop/Loop.h"

namespace {

using core::SerialQueue;

struct SerialQueueTest : testing::Test {
  std::string ran;  // written by the queue's thread alone, and read once it is empty
  // Finish comes first: actions still waiting may write to `ran`, so they have to be through
  // before the fixture goes.
  void TearDown() override { SerialQueue::Finish(), engine::Loop::Reset(); }
  auto Says(std::string what) {
    return [this, what] { ran += what; };
  }
  // What is posted until `go` is set waits behind this.
  void Hold(std::atomic<bool>& go) {
    SerialQueue::Post([&go] {
      while (!go) std::this_thread::yield();
    });
  }
};

TEST_F(SerialQueueTest, WhatIsDueFirstRunsFirst) {
  std::atomic<bool> go = false;
  Hold(go);
  SerialQueue::Post(Says("late "), 7200);
  SerialQueue::Post(Says("soon "), 3600);
  SerialQueue::Post(Says("a "), -1);
  SerialQueue::Post(Says("b "));
  SerialQueue::Post([] { throw std::runtime_error("full disk"); });
  SerialQueue::Post(Says("c "));
  // Has to exist before `go` is set, since the throwing action logs from then on. That `c` still
  // runs shows that the throw doesn't end the queue.
  engine::LogCapture log;
  go = true;
  SerialQueue::Finish();
  EXPECT_EQ(ran, "a b c soon late ");
  EXPECT_EQ(log.Lines().size(), 1u);
}

TEST_F(SerialQueueTest, ANewActionWakesItWhileItWaitsForALaterOne) {
  SerialQueue::Post(Says("in an hour "), 3600);
  std::atomic<bool> isOver = false;
  // If the queue slept until its first entry is due, the loop below would spin for an hour.
  SerialQueue::Post([&] { isOver = true; }, 0.01);
  while (!isOver) std::this_thread::yield();
  EXPECT_EQ(ran, "");
}

TEST_F(SerialQueueTest, TheEndOfTheGameLeavesNothingBehind) {
  std::function<void()> everyMinute = [&] {
    ran += "tick ";
    // Posted again while Finish drains, with a delay, and dropped: running it would never end.
    // "tock", posted from the same place without a delay, still runs.
    SerialQueue::Post(everyMinute, 60);
    SerialQueue::Post(Says("tock "));
  };
  SerialQueue::Post(everyMinute, 60);
  SerialQueue::Post(Says("write "));
  SerialQueue::Finish();
  EXPECT_EQ(ran, "write tick tock ");
}

TEST_F(SerialQueueTest, ResultsAndFailuresComeBackToTheMainThread) {
  std::thread::id ran, back;
  std::string failure;
  bool isOver = false;
  // The closure is a temporary and is gone before the coroutine resumes. References passed as
  // parameters are kept in its frame, captured ones would dangle.
  [](auto& ran, auto& back, auto& failure, auto& isOver) -> engine::Task<> {
    ran = co_await SerialQueue::Run([] { return std::this_thread::get_id(); });
    back = std::this_thread::get_id();
    try {
      co_await SerialQueue::Run([] { throw std::runtime_error("locked"); });
    } catch (const std::exception& e) {
      failure = e.what();
    }
    isOver = true;
  }(ran, back, failure, isOver)
                                                                .Start();
  EXPECT_TRUE(engine::Loop::RunUntil([&] { return isOver; }, 1'000'000));
  EXPECT_NE(ran, std::this_thread::get_id());
  EXPECT_EQ(back, std::this_thread::get_id());
  EXPECT_EQ(failure, "locked");
}

}  // namespace
