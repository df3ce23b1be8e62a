#include "rewards/DelayRewardManager.h"
#include "rewards/flight/RewardMoveManager.h"
#include "rewards/flight/SimpleRewardManager.h"
#include "rewards/RewardManager.h"
#include "support/Player.h"
#include "support/Windows.h"

namespace {

using namespace rewards;

constexpr char kWay[] = "test";

struct RewardFlightTest : tests::PlayerData, tests::Windows {
  std::vector<int> shown;  // by the counter of coins
  int arrived = 0;         // times that the last flight had landed
  void OnCoins(int count) { shown.push_back(count); }
  void OnArrived() { ++arrived; }

  RewardFlightTest() {
    app::EventDispatcher::AddListener(event::OnRefreshCoinCount,
                                      engine::On<&RewardFlightTest::OnCoins>(this));
    app::EventDispatcher::AddListener(event::AllRewardArrive, engine::On<&RewardFlightTest::OnArrived>(this));
  }
  ~RewardFlightTest() override {
    app::EventDispatcher::RemoveListener(event::OnRefreshCoinCount,
                                         engine::On<&RewardFlightTest::OnCoins>(this));
    app::EventDispatcher::RemoveListener(event::AllRewardArrive,
                                         engine::On<&RewardFlightTest::OnArrived>(this));
  }
  static OneRewardMoveData Parked(const RewardData& reward) {
    RewardManager::Instance().SendReward(reward, kWay, {.delay = true});
    return {
        .ItemId = reward.rewardId,
        .ItemNum = reward.rewardNum,
        .DelayRender = DelayRenderSettleDataBundle{.NeedAsyncReward = true, .FromWayStr = kWay}.For(reward)};
  }
};

TEST_F(RewardFlightTest, CoinsRaiseTheCounterInTenths) {
  const int coins = user().Gems;
  RewardMoveManager::Instance().StartMove(Parked({BoostProductId::Coin, 250}));
  Wait(1.6f);
  EXPECT_EQ(user().Gems, coins) << "some still fly";
  Wait(1.4f);
  EXPECT_EQ(shown, (std::vector{coins + 25, coins + 50, coins + 75, coins + 100, coins + 125, coins + 150,
                                coins + 175, coins + 200, coins + 225, coins + 250}));
  EXPECT_EQ(user().Gems, coins + 250);
  EXPECT_EQ(arrived, 1);
}

// The counter never promises more than there is.
TEST_F(RewardFlightTest, CoinsThatThePlayerHasAlreadyDontRaiseTheCounter) {
  const int coins = user().Gems;
  RewardMoveManager::Instance().StartMove(
      {.ItemId = BoostProductId::Coin, .ItemNum = 250, .DelayRender = {.Count = 250}});
  Wait(3);
  EXPECT_EQ(shown, std::vector(10, coins));
}

TEST_F(RewardFlightTest, StoppedFlightsHaveLanded) {
  const int coins = user().Gems;
  RewardMoveManager::Instance().StartMove(Parked({BoostProductId::Coin, 100}));
  RewardMoveManager::Instance().StartMove(Parked({BoostProductId::HammerMallet, 2}));
  Wait(0.2f);
  RewardMoveManager::Instance().OnStopAllMove();
  EXPECT_EQ(user().Gems, coins + 100);
  EXPECT_TRUE(DelayRewardManager::Instance().Box().empty());
  EXPECT_FALSE(RewardMoveManager::Instance().IsMoving());
  EXPECT_EQ(arrived, 1);
  Wait(3);
  EXPECT_EQ(user().Gems, coins + 100) << "once";
}

TEST_F(RewardFlightTest, WhatCannotFlyHasLanded) {
  bool hasEnded = false;
  RewardMoveManager::Instance().StartMove({.ItemId = 4711, .EndAction = [&] { hasEnded = true; }});
  EXPECT_TRUE(hasEnded);
  EXPECT_EQ(arrived, 1);
}

TEST_F(RewardFlightTest, SimpleRewardsAreCreditedWhenTheyHaveGone) {
  const int coins = user().Gems;
  const RewardData reward{BoostProductId::Coin, 40};
  RewardManager::Instance().SendReward(reward, kWay, {.delay = true});
  SimpleRewardManager::Instance().PlayRewardEff(
      {.items = {{reward}}, .settlement = {.NeedAsyncReward = true, .FromWayStr = kWay}});
  Wait(1);
  EXPECT_EQ(user().Gems, coins);
  Wait(1);
  EXPECT_EQ(user().Gems, coins + 40);
}

}  // namespace
