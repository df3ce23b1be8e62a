/*
 * Checks three ways to keep objects for reuse: MemoryPool for plain objects, BehaviourPool for
 * copies of a component on nodes, and BehaviourSingle for one component that lasts across scenes.
 * The memory tests follow an object through acquire and release and compare the pool's counters.
 * The component tests need a loop reset around them, and an object put back there is free only
 * after the pool's Update.
 */
#include <gtest/gtest.h>

#include "core/BehaviourPool.h"
#include "core/BehaviourSingle.h"
#include "core/MemoryPool.h"
#include "engine/base/Log.h"
#include "engine/loop/Loop.h"

namespace {

using core::MemoryPool;

struct PooledStep : core::IMemory {
  int row = 0;
  void Clear() override { row = 0; }
};

struct MemoryPoolTest : testing::Test {
  // The pools are static and outlast a test, so their counters would carry over. Info relies on
  // this too: it reads the first pool, which must be the only one in use.
  void SetUp() override { MemoryPool::ClearAll(); }
  void TearDown() override {
    MemoryPool::SetEnableStrictCheck(false);
    MemoryPool::ClearAll();
  }
  static core::MemoryPoolInfo Info() { return MemoryPool::GetAllMemoryPoolInfos().at(0); }
};

TEST_F(MemoryPoolTest, WhatComesBackIsHandedOutAgainCleared) {
  PooledStep* step = MemoryPool::Acquire<PooledStep>();
  step->row = 5;
  MemoryPool::Release(step);
  EXPECT_EQ(Info().UnusedMemoryCount, 1);
  EXPECT_EQ(MemoryPool::Acquire<PooledStep>(), step);
  EXPECT_EQ(step->row, 0);
  // Two were acquired but only one was made, so the second came from the pool.
  EXPECT_EQ(Info().AddMemoryCount, 1);
  EXPECT_EQ(Info().AcquireMemoryCount, 2);
  EXPECT_EQ(Info().UsingMemoryCount, 1);
  MemoryPool::Release(step);
}

TEST_F(MemoryPoolTest, GivenBackTwiceItIsFreeOnce) {
  engine::LogCapture log;
  PooledStep* step = MemoryPool::Acquire<PooledStep>();
  MemoryPool::Release(step);
  MemoryPool::Release(step);
  EXPECT_TRUE(log.Has("given back to its pool twice"));
  MemoryPool::SetEnableStrictCheck(true);
  // In strict mode the same mistake throws instead of being logged. Either way the counters stay
  // at one free and none in use.
  EXPECT_THROW(MemoryPool::Release(step), std::logic_error);
  EXPECT_EQ(Info().UnusedMemoryCount, 1);
  EXPECT_EQ(Info().UsingMemoryCount, 0);
}

TEST_F(MemoryPoolTest, FreeOnesCanBeMadeAndDropped) {
  MemoryPool::Add<PooledStep>(2);
  // Asking to drop more than there are drops the two free ones and no more.
  MemoryPool::Remove<PooledStep>(5);
  EXPECT_EQ(Info().RemoveMemoryCount, 2);
  EXPECT_EQ(Info().UnusedMemoryCount, 0);
}

struct Coin : engine::Component {
  int worth = 1;
  FIELDS(worth)
};
struct Sparkle : engine::Component {};

struct BehaviourPoolTest : testing::Test {
  void SetUp() override { engine::Loop::Reset(), engine::RegisterComponent<Coin>("TestCoin"); }
  void TearDown() override { engine::Loop::Reset(); }
};

TEST_F(BehaviourPoolTest, CopiesComeBackAsTheyWere) {
  core::BehaviourPool<Coin> coins;
  coins.templete()->worth = 5;
  Coin* coin = coins.GetInstance();
  EXPECT_EQ(coin->worth, 5);
  EXPECT_EQ(coin->GetNode().Name(), "Coin");
  EXPECT_FALSE(coin->GetNode().IsActive());

  // Changes parent, activity and components, all of which the pool has to undo before it hands the
  // coin out again.
  coin->GetNode().SetParent(nullptr);
  coin->GetNode().SetActive(true);
  coin->GetNode().Add<Sparkle>();
  coins.AddToCache(coin);
  coins.AddToCache(coin);
  EXPECT_NE(coins.GetInstance(), coin);  // free only after the next update
  coins.Update();
  engine::Scene::FreeDestroyed();
  EXPECT_EQ(coins.GetInstance(), coin);
  EXPECT_EQ(coin->GetNode().Get<Sparkle>(), nullptr);
  EXPECT_FALSE(coin->GetNode().IsActive());
  // Put back twice, the coin is still handed out once, or two users would share it.
  EXPECT_NE(coins.GetInstance(), coin);
}

struct Weather : core::BehaviourSingle<Weather> {
  int inits = 0, frames = 0;
  void OnInit() override { ++inits; }
  void OnUpdate(float) override { ++frames; }
};

TEST_F(BehaviourPoolTest, ASingleIsFoundOrMadeAndOutlivesTheScene) {
  Weather* weather = &Weather::instance();
  EXPECT_EQ(weather->GetNode().Name(), "Weather");
  engine::Scene::Change();
  engine::Loop::RunSteps(1);
  EXPECT_EQ(&Weather::instance(), weather);
  EXPECT_EQ(weather->inits, 1);
  EXPECT_EQ(weather->frames, 1);
  weather->GetNode().DestroyNow();
  // With the old one destroyed, instance() takes the component already in the scene and makes no
  // second one.
  Weather* found = engine::Node::Create("From the scene")->Add<Weather>();
  EXPECT_EQ(&Weather::instance(), found);
}

}  // namespace
