/*
 * Drives the main loop by hand and checks its fixed steps, its coroutine tasks, the way back from
 * the thread pool and the lists of callbacks. RunFrame feeds in real seconds, which the loop turns
 * into steps of 0.016 s; RunSteps goes forward by an exact number of steps. Tasks do nothing until
 * started or awaited, then run at once up to their first wait and continue from within the loop.
 * The loop is global, so it is reset before and after each test.
 */
#include "engine/loop/Loop.h"

#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/loop/Stall.h"
#include "engine/loop/Task.h"
#include "engine/loop/Time.h"
#include "engine/scene/Node.h"

namespace {

using namespace engine;

struct LoopTest : testing::Test {
  void SetUp() override { Loop::Reset(); }
  void TearDown() override { Loop::Reset(); }
};

struct Counter : Component {
  int steps = 0, frames = 0;
  double time = 0;
  void OnFixed() override { ++steps, time += Time::Delta(); }
  void OnFrame() override { ++frames; }
};

TEST_F(LoopTest, StepsHaveOneLengthWhateverTheFrameRateAndTimeScale) {
  auto* counter = Node::Create("c")->Add<Counter>();
  for (int i = 0; i < 100; ++i) Loop::RunFrame(0.010);
  // 100 frames of 0.010 s make 1 s, and 1 / 0.016 = 62.5, so 62 steps are done and half a step is
  // carried over. At double speed 2 s more are added: 3 / 0.016 = 187.5, hence 187. The steps
  // become more frequent, not longer.
  EXPECT_EQ(counter->steps, 62);
  EXPECT_EQ(counter->frames, 100);
  Time::SetScale(2);
  for (int i = 0; i < 100; ++i) Loop::RunFrame(0.010);
  EXPECT_EQ(counter->steps, 187);
  EXPECT_NEAR(counter->time, 187 * 0.016, 1e-4);
  Time::SetScale(0);
  Loop::RunFrame(0.010);
  EXPECT_EQ(counter->steps, 187);
}

TEST_F(LoopTest, CatchingUpAfterAStallIsCapped) {
  auto* counter = Node::Create("c")->Add<Counter>();
  // Uncapped, 60 s would mean 3750 steps in a single frame.
  Loop::RunFrame(60);
  EXPECT_LE(counter->steps, 7);
}

TEST_F(LoopTest, WhatASlowPhoneLeavesOutIsToldToTheNextStep) {
  struct Watch : Component {
    double seconds = 0;
    void OnFixed() override { seconds += Time::StepLength() + LeftOutSeconds(); }
  };
  auto* watch = Node::Create("w")->Add<Watch>();
  // A frame of 0.25 s is worth more than 15 steps, beyond the cap. What is dropped comes back
  // through LeftOutSeconds, so the sum still reaches 20 * 0.25 = 5 s. A long absence is not
  // reported in this way.
  for (int i = 0; i < 20; ++i) Loop::RunFrame(0.25);
  EXPECT_NEAR(watch->seconds, 5, 0.02);
  Loop::RunFrame(60);  // it was away
  EXPECT_LT(watch->seconds, 5.2);
}

TEST_F(LoopTest, ATaskWaitsOnTheClockItNames) {
  std::string log;
  // A coroutine lambda finds its captures in the lambda object, not in its own frame, so the
  // object is a named local that outlives the waits.
  auto work = [&]() -> Task<int> {
    log += "a";
    co_await NextFrame();
    log += "b";
    co_await Seconds(0.16f);
    log += "c";
    bool met = co_await Until([] { return false; }, 0.0f);
    log += met ? "!" : "d";
    co_return 7;
  };
  auto outer = [&]() -> Task<> {
    int result = co_await work();
    log += std::to_string(result);
  };
  outer().Start();
  EXPECT_EQ(log, "a");
  Loop::RunSteps(1);
  EXPECT_EQ(log, "ab");
  // 0.16 s are ten steps of 0.016 s, so after nine the task still waits. The next three leave room
  // for the end of that wait and for Until, which gives up with false at its limit of 0 s and adds
  // "d".
  Loop::RunSteps(9);
  EXPECT_EQ(log, "ab");
  Loop::RunSteps(3);
  EXPECT_EQ(log, "abcd7");
}

TEST_F(LoopTest, ATaskEndsWithItsOwner) {
  int reached = 0;
  // The token has no name, so the body can't ask it; ending the task is left to the machinery
  // around it.
  auto endless = [&](CancelToken) -> Task<> {
    ++reached;
    co_await Until([] { return false; });
    ++reached;
  };
  auto outer = [&](CancelToken owner) -> Task<> {
    co_await endless(owner);
    ++reached;
  };
  Node* node = Node::Create("owner");
  outer(node->Add<Counter>()->Alive()).Start();
  node->Destroy();
  LogCapture log;
  Loop::RunSteps(2);
  // Only the first increment ran: neither the line after the endless wait nor the one after
  // awaiting it is reached.
  EXPECT_EQ(reached, 1);
  EXPECT_TRUE(log.Lines().empty()) << "being cancelled is no error";
}

TEST_F(LoopTest, FailuresReachWhoeverAwaitsOrTheLog) {
  auto failing = []() -> Task<> {
    co_await NextFrame();
    throw std::runtime_error("broken");
  };
  bool caught = false;
  auto outer = [&]() -> Task<> {
    try {
      co_await failing();
    } catch (const std::runtime_error&) {
      caught = true;
    }
  };
  LogCapture log;
  outer().Start();
  Loop::RunSteps(1);
  EXPECT_TRUE(caught);
  EXPECT_TRUE(log.Lines().empty());
  // Nobody awaits this one, so its exception has nowhere to go but the log.
  failing().Start();
  Loop::RunSteps(1);
  EXPECT_TRUE(log.Has("task failed: broken"));
}

TEST_F(LoopTest, WorkOnThePoolComesBackToTheMainThread) {
  int result = 0;
  auto work = [&]() -> Task<> {
    auto sum = [] { return 40 + 2; };
    result = co_await OnPool(sum);
  };
  work().Start();
  // Even if the pool is done by now, the result is not handed over before the loop runs.
  // FinishPool makes the test independent of the speed of the threads.
  EXPECT_EQ(result, 0);
  FinishPool();
  Loop::RunSteps(1);
  EXPECT_EQ(result, 42);
}

TEST_F(LoopTest, CallbackListsMayChangeWhileTheyAreWalked) {
  struct Listener {
    HandlerList<int>* list;
    std::string* log;
    char name;
    Listener* victim;
    void Heard(int) {
      *log += name;
      if (victim) list->Remove(On<&Listener::Heard>(victim));
    }
  };
  std::string log;
  HandlerList<int> list;
  // Declared backwards because b needs the address of c. During the walk b removes c, which must
  // then not be called although its turn was still to come.
  Listener c{&list, &log, 'c', nullptr}, b{&list, &log, 'b', &c}, a{&list, &log, 'a', nullptr};
  EXPECT_TRUE(list.Add(On<&Listener::Heard>(&a)));
  // The two handlers are built separately but compare equal by object and method, so the second is
  // refused and "a" is heard once.
  EXPECT_FALSE(list.Add(On<&Listener::Heard>(&a)));
  list.Add(On<&Listener::Heard>(&b));
  list.Add(On<&Listener::Heard>(&c));
  list.Notify("test", 1);
  EXPECT_EQ(log, "ab");
}

}  // namespace
