/*
 * Queues actions and drains them by hand with OnUpdate, which stands for a frame of the main loop.
 * The queue belongs to the one shared instance, so each test has to drain what it queued, or the
 * next would run actions whose captured locals are gone.
 */
#include "core/ActionManager.h"

#include <gtest/gtest.h>

#include <stdexcept>
#include <thread>
#include <vector>

#include "engine/base/Log.h"

namespace {

using core::ActionManager;

TEST(ActionManagerTest, RunsWhatOtherThreadsQueuedInTheirOrder) {
  std::vector<int> ran;
  std::thread worker([&] {
    for (int i = 0; i < 200; ++i) ActionManager::QueueOnMainThread([&ran, i] { ran.push_back(i); });
  });
  // After the join no other thread touches the vector, so it needs no lock.
  worker.join();
  EXPECT_TRUE(ran.empty());
  ActionManager::Instance().OnUpdate();
  ASSERT_EQ(ran.size(), 200u);
  EXPECT_TRUE(std::is_sorted(ran.begin(), ran.end()));
}

TEST(ActionManagerTest, OneQueuedByAnotherWaitsForTheNextDrain) {
  int ran = 0;
  ActionManager::QueueOnMainThread([&] { ActionManager::QueueOnMainThread([&] { ++ran; }); });
  ActionManager::Instance().OnUpdate();
  EXPECT_EQ(ran, 0);
  ActionManager::Instance().OnUpdate();
  EXPECT_EQ(ran, 1);
}

TEST(ActionManagerTest, AFailureStopsNoOther) {
  engine::LogCapture log;
  int ran = 0;
  ActionManager::QueueOnMainThread([] { throw std::runtime_error("offline"); });
  ActionManager::QueueOnMainThread([&] { ++ran; });
  ActionManager::Instance().OnUpdate();
  // The second drain shows that a failed action is not tried again: the log still has one line.
  ActionManager::Instance().OnUpdate();
  EXPECT_EQ(ran, 1);
  EXPECT_EQ(log.Lines().size(), 1u);
}

TEST(ActionManagerTest, ADelayedOneHoldsUpNobody) {
  std::string ran;
  // The delay counts in steps of 100 ns, so 200'000 are 20 ms, and the sleep of 25 ms outlasts it.
  ActionManager::QueueOnMainThread([&] { ran += "late"; }, 200'000);  // 20 ms
  ActionManager::QueueOnMainThread([&] { ran += "now "; });
  ActionManager::Instance().OnUpdate();
  EXPECT_EQ(ran, "now ");
  std::this_thread::sleep_for(std::chrono::milliseconds(25));
  ActionManager::Instance().OnUpdate();
  EXPECT_EQ(ran, "now late");
}

}  // namespace
