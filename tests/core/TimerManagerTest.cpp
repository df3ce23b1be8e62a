/*
 * Drives a TimerManager through the engine's fixed steps and counts what its timers call. SetUp
 * hooks the manager into a freshly reset loop, so timers advance when a test calls Step. Once
 * builds a timer owned by the fixture, whose callbacks count into `runs` and `ends`; several tests
 * turn copies of it into loops or conditional timers.
 */
#include "core/TimerManager.h"

#include <gtest/gtest.h>

#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "engine/scene/Node.h"

namespace {

using core::Timer;
using core::TimerManager;
using core::TimerType;

struct TimerManagerTest : testing::Test {
  TimerManager timers;
  engine::LogCapture log;
  int runs = 0, ends = 0;

  void SetUp() override {
    engine::Loop::Reset();
    engine::Loop::StepTicks().Add(engine::On<&TimerManager::OnFixedUpdate>(&timers));
  }
  // The loop holds a pointer to `timers`, so it has to let go before that member is destroyed.
  void TearDown() override { engine::Loop::Reset(); }
  core::TimerData Once(float interval) {
    return {.interval = interval, .body = [this] { ++runs; }, .end = [this] { ++ends; }, .objthis = this};
  }
  static void Step(int count = 1) { engine::Loop::RunSteps(count); }
};

TEST_F(TimerManagerTest, FiresOnceAfterItsInterval) {
  engine::Time::SetStepLength(0.02f);
  timers.CreateTimer(Once(0.5f));
  // 24 steps of 0.02 s make 0.48 s, and the next one reaches the half second.
  Step(24);
  EXPECT_EQ(runs, 0);
  Step();
  EXPECT_EQ(runs, 1);
  EXPECT_EQ(ends, 1);
  Step(50);
  EXPECT_EQ(runs, 1);
}

TEST_F(TimerManagerTest, ALoopFiresAtMostOnceInAStepUntilItIsToldToEnd) {
  int left = 3;
  core::TimerData loop = Once(0.001f);
  loop.type = TimerType::enLoop;
  // Asked after each firing: `left` goes to 2, 1 and 0, so the third run is the last and `end`
  // follows it. Asked beforehand, it would allow two.
  loop.keep = [&] { return --left > 0; };
  timers.CreateTimer(loop);
  Step(2);
  EXPECT_EQ(runs, 2);
  EXPECT_EQ(ends, 0);
  Step(3);
  EXPECT_EQ(runs, 3);
  EXPECT_EQ(ends, 1);
}

TEST_F(TimerManagerTest, ConditionsAreAskedInEveryStep) {
  bool ready = false;
  core::TimerData once = Once(0), loop = Once(0);
  once.type = TimerType::enConditionOnce;
  loop.type = TimerType::enConditionLoop;
  once.condition = loop.condition = [&] { return ready; };
  // `runs` is shared, so the one-shot's run counts too: both fire in the first ready step, and the
  // loop adds two more before this turns false.
  loop.keep = [&] { return runs < 4; };
  timers.CreateTimer(once);
  timers.CreateTimer(loop);
  Step(3);
  EXPECT_EQ(runs, 0);
  ready = true;
  Step();
  EXPECT_EQ(runs, 2);
  Step(5);
  EXPECT_EQ(runs, 4);
  EXPECT_EQ(ends, 2);
}

TEST_F(TimerManagerTest, OneMadeByAnotherFirstTicksInTheNextStep) {
  // With an interval of 0 the inner timer would be due at once, so a fire in the same step would
  // show.
  timers.CreateTimer({.body = [&] { timers.CreateTimer(Once(0)); }});
  Step();
  EXPECT_EQ(runs, 0);
  Step();
  EXPECT_EQ(runs, 1);
}

TEST_F(TimerManagerTest, AFailureIsLoggedAndCountsAsFired) {
  auto fail = [this] {
    ++runs;
    throw std::runtime_error("no board");
  };
  timers.CreateTimer({.body = fail});
  timers.CreateTimer(
      {.type = TimerType::enLoop, .interval = 0.04f, .keep = [] { return true; }, .body = fail});
  timers.CreateTimer(Once(0));
  Step();
  EXPECT_EQ(runs, 2);  // the first, and the one behind them
  Step(5);
  EXPECT_EQ(runs, 4);  // the loop every three steps
  EXPECT_TRUE(log.Has("no board"));
  // One line from the one-shot and two from the loop, which a throw doesn't stop.
  EXPECT_EQ(log.Lines().size(), 3u);
}

TEST_F(TimerManagerTest, OnlyItsOwnerStopsIt) {
  int stranger = 0;
  Timer* timer = timers.CreateTimer(Once(0));
  timers.ForceStopTimer(timer, &stranger);
  EXPECT_FALSE(timer->IsFinished());
  EXPECT_TRUE(log.Has("timer.objthis:"));
  // With `true` the body runs during the stop, but `end` doesn't, and the steps after it add
  // nothing.
  timers.ForceStopTimer(timer, this, true);
  Step(2);
  EXPECT_EQ(runs, 1);  // by the stop
  EXPECT_EQ(ends, 0);
}

TEST_F(TimerManagerTest, EndsWithTheSceneObjectThatOwnsIt) {
  engine::Node* node = engine::Node::Create("Bomb");
  core::TimerData data = Once(0.05f);
  data.objthis = node;
  timers.CreateTimer(data);
  // Gone before any step, so the timer can't have fired yet. Neither callback may run for a dead
  // owner, since they often reach into it.
  node->Destroy();
  Step(10);
  EXPECT_EQ(runs + ends, 0);
}

TEST_F(TimerManagerTest, LeavingALevelStopsAllAndTheyAreUsedAgain) {
  std::vector<Timer*> first;
  for (int i = 0; i < 300; ++i) first.push_back(timers.CreateTimer(Once(0)));
  timers.OnQuit();
  Step();
  EXPECT_EQ(runs + ends, 0);
  Timer* again = timers.CreateTimer(Once(0));
  // Timers are recycled, so a pointer kept after its timer is over may later name somebody else's.
  EXPECT_EQ(again, first[0]);
}

TEST_F(TimerManagerTest, ALackingCallbackIsRefusedWhereItIsMissing) {
  // The loop lacks `keep`. Refusing it here points at the caller, where a failure in a later step
  // would not.
  EXPECT_THROW(timers.CreateTimer({.type = TimerType::enLoop, .body = [] {}}), std::invalid_argument);
}

}  // namespace
