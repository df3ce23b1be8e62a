/*
 * Checks that a reward is credited when its show ends, and just once. SendReward with delay parks
 * it in the box of DelayRewardManager, a flight, window, box or pop-up carries the returned entry,
 * and landing takes it out and pays it. On the way the counter is told by OnRefreshCoinCount what
 * to show, and AllRewardArrive follows when nothing flies any more. The fixture records both
 * events, while Wait lets the animations run, so the checks depend on how long they last.
 */
#include "assets/ResourcePool.h"
#include "engine/content/Template.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/flight/RewardMoveManager.h"
#include "rewards/flight/SimpleRewardManager.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/GUIItemNum.h"
#include "rewards/ui/PrizeBox.h"
#include "rewards/ui/RewardWindows.h"
#include "support/Player.h"
#include "support/Windows.h"
#include "ui/widgets/text/SimpleTextMeshPro.h"

namespace {

using namespace rewards;

constexpr char kWay[] = "test";

struct RewardFlightTest : tests::PlayerData, tests::Windows {
  std::vector<int> shown;  // by the counter of coins
  int arrived = 0;         // times that the last flight had landed
  void OnCoins(int count) { shown.push_back(count); }
  void OnArrived() { ++arrived; }

  RewardFlightTest() {
    core::EventDispatcher::AddListener(rewards::event::OnRefreshCoinCount,
                                       engine::On<&RewardFlightTest::OnCoins>(this));
    core::EventDispatcher::AddListener(rewards::event::AllRewardArrive,
                                       engine::On<&RewardFlightTest::OnArrived>(this));
  }
  ~RewardFlightTest() override {
    // The dispatcher is shared and outlives the fixture. Listeners bound to this object have to go
    // with it, or a later event would call into a destroyed test.
    core::EventDispatcher::RemoveListener(rewards::event::OnRefreshCoinCount,
                                          engine::On<&RewardFlightTest::OnCoins>(this));
    core::EventDispatcher::RemoveListener(rewards::event::AllRewardArrive,
                                          engine::On<&RewardFlightTest::OnArrived>(this));
  }
  // Use the entries returned, not the reward passed in: they stand for what was parked, and two
  // equal gifts can be told apart by them.
  static RewardList Give(const RewardData& reward) {
    return RewardManager::Instance().SendReward(reward, kWay, {.delay = true});
  }
  // Parks nothing itself. A flight pays through its parked list, so a reward that never went
  // through Give flies for show and changes no balance.
  static OneRewardMoveData FlightOf(const RewardData& reward, float delay = 0) {
    return {.ItemId = reward.rewardId, .ItemNum = reward.rewardNum, .Delay = delay, .parked = {reward}};
  }
  static OneRewardMoveData Parked(const RewardData& reward) { return FlightOf(Give(reward).front()); }
};

TEST_F(RewardFlightTest, CoinsRaiseTheCounterInTenths) {
  const int coins = user().Gems;
  RewardMoveManager::Instance().StartMove(Parked({BoostProductId::Coin, 250}));
  // The counter goes up by 250 / 10 = 25 with each coin that lands, but the balance moves in one
  // step, with the last. Halfway it must still be the old one.
  Wait(1.6f);
  EXPECT_EQ(user().Gems, coins) << "some still fly";
  Wait(1.4f);
  EXPECT_EQ(shown, (std::vector{coins + 25, coins + 50, coins + 75, coins + 100, coins + 125, coins + 150,
                                coins + 175, coins + 200, coins + 225, coins + 250}));
  EXPECT_EQ(user().Gems, coins + 250);
  EXPECT_EQ(arrived, 1);
}

// But for coins and diamonds, what spins to its counter looks like itself.
TEST_F(RewardFlightTest, OnlyCoinsFlyAsCoins) {
  RewardMoveManager::Instance().StartMove(
      {.ItemId = BoostProductId::HammerMallet, .MoveType = RewardMoveType::Rotate, .FlyItemCount = 1});
  // There is no Wait before this, so StartMove must have made the item by the time it returns.
  const engine::Node& item = *RewardMoveManager::MoveCanvas()->Find("RewardMoveRotateItem");
  EXPECT_FALSE(item.Find("Coin")->IsActive());
  EXPECT_TRUE(item.Find("SelfIcon")->GetInChildren<GUIItemNum>());
}

// The counter never promises more than there is.
TEST_F(RewardFlightTest, CoinsThatThePlayerHasAlreadyDontRaiseTheCounter) {
  const int coins = user().Gems;
  // No Give here, so nothing is parked. The ten coins still send their ten refreshes, and each
  // shows the balance as it is.
  RewardMoveManager::Instance().StartMove(FlightOf({BoostProductId::Coin, 250}));
  Wait(3);
  EXPECT_EQ(shown, std::vector<int>(10, coins));
}

TEST_F(RewardFlightTest, StoppedFlightsHaveLanded) {
  const int coins = user().Gems;
  RewardMoveManager::Instance().StartMove(Parked({BoostProductId::Coin, 100}));
  RewardMoveManager::Instance().StartMove(Parked({BoostProductId::HammerMallet, 2}));
  Wait(0.2f);
  // Stopping pays for both flights at once and counts as one arrival. The wait afterwards gives a
  // leftover animation the chance to pay a second time, which it must not do.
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
  // An unknown id has nothing to show. The end still has to be reported before StartMove returns,
  // or whoever waits for EndAction would wait forever.
  RewardMoveManager::Instance().StartMove({.ItemId = 4711, .EndAction = [&] { hasEnded = true; }});
  EXPECT_TRUE(hasEnded);
  EXPECT_EQ(arrived, 1);
}

// Each pays its own, and the later one may land first.
TEST_F(RewardFlightTest, TwoEqualPrizesLandInAnyOrder) {
  const int coins = user().Gems;
  const RewardData first = Give({BoostProductId::Coin, 100}).front();
  const RewardData second = Give({BoostProductId::Coin, 100}).front();
  // The first starts after 3 seconds, so the second lands before it. Both are 100 coins, and
  // matching by item and number could take the wrong one out of the box; the two CountOf checks
  // tell them apart.
  RewardMoveManager::Instance().StartMove(FlightOf(first, 3));
  RewardMoveManager::Instance().StartMove(FlightOf(second));
  Wait(3);
  EXPECT_EQ(user().Gems, coins + 100);
  EXPECT_EQ(DelayRewardManager::Instance().CountOf({first}), 100);
  EXPECT_EQ(DelayRewardManager::Instance().CountOf({second}), 0);
  Wait(3);
  EXPECT_EQ(user().Gems, coins + 200);
}

TEST_F(RewardFlightTest, TheCounterOnlyClimbsWhileTwoGiftsFly) {
  const int coins = user().Gems;
  const auto* counter = engine::Instantiate("CoinCounter", RewardMoveManager::MoveCanvas())
                            ->GetInChildren<ui::SimpleTextMeshPro>(true);
  RewardMoveManager::Instance().StartMove(Parked({BoostProductId::Coin, 100}));
  Wait(0.4f);
  // Starts while the first still flies. The counter must take in both without falling back to a
  // value worked out for one of them.
  RewardMoveManager::Instance().StartMove(Parked({BoostProductId::Coin, 1000}));
  int before = coins;
  for (int i = 0; i < 40; ++i) {
    Wait(0.1f);
    std::string text = counter->text;
    // atoi stops at the first character that is no digit, so "2,050" would be read as 2.
    std::erase(text, ',');
    const int now = std::atoi(text.c_str());
    EXPECT_GE(now, before);
    before = now;
  }
  EXPECT_EQ(before, coins + 1100);
}

// Whatever shows a reward pays it, without being told: then nothing waits, and the counter says what there is.
TEST_F(RewardFlightTest, EveryWayToShowARewardPaysIt) {
  const auto open = [](const RewardList& given) { UICtrlCommonReward::OpenUI({.RewardDataList = given}); };
  // Each entry only shows the rewards; none of them calls Land. The loop below then asks the same
  // of all: an empty box and 70 coins more.
  const std::pair<const char*, std::function<void(const RewardList&)>> ways[] = {
      {"a window",
       [&](const RewardList& given) {
         open(given);
         Wait(2);
         EXPECT_EQ(TextOf("Count_txt"), "70") << "equal ones are shown as one";
         Click("NormalBtn");
       }},
      {"a window that is closed early",
       [&](const RewardList& given) {
         // Closed after a second and without a click on the button, so the payment can't hang on
         // that click.
         open(given);
         Wait(1);
         UICtrlCommonReward::UICtrl()->Destroy();
       }},
      {"a box",
       [](const RewardList& given) {
         engine::Node* box =
             assets::ResourceUIPool::Instance().Pop("PrizeBox", RewardMoveManager::MoveCanvas());
         box->Get<PrizeBox>()->OpenWith(given, {}).Start();
       }},
      {"flights",
       [](const RewardList& given) {
         for (const RewardData& each : given) RewardMoveManager::Instance().StartMove(FlightOf(each));
       }},
      {"pop-ups", [](const RewardList& given) {
         SimpleRewardGroup group;
         for (const RewardData& each : given) group.items.push_back({each});
         SimpleRewardManager::Instance().PlayRewardEff(std::move(group));
       }}};
  for (const auto& [name, show] : ways) {
    SCOPED_TRACE(name);
    // Read anew for each way, since the one before has already added its 70.
    const int coins = user().Gems;
    shown.clear();
    // The coins are parked in two parts, 50 and 20, so that a way which merges them for display
    // has to pay both.
    RewardList given = Give({BoostProductId::Coin, 50});
    given.push_back(Give({BoostProductId::Coin, 20}).front());
    given.push_back(Give({BoostProductId::HammerMallet, 1}).front());
    show(given);
    Wait(5);
    EXPECT_TRUE(DelayRewardManager::Instance().Box().empty());
    EXPECT_EQ(user().Gems, coins + 70);
    // Not every way has to move the counter. One that does must end on the true balance.
    if (!shown.empty()) {
      EXPECT_EQ(shown.back(), coins + 70);
    }
  }
}

TEST_F(RewardFlightTest, WhatABoxHoldsIsSeenAlsoByWhoLeavesAsItOpens) {
  engine::CancelSource page;
  engine::Node* box = assets::ResourceUIPool::Instance().Pop("PrizeBox", RewardMoveManager::MoveCanvas());
  box->Get<PrizeBox>()->OpenWith(Give({BoostProductId::Coin, 50}), page.Token()).Start();
  // The page is cancelled and the box destroyed as soon as it begins to open. What is found
  // afterwards hangs on the canvas for flights and not in the box, so it doesn't go with it.
  page.Cancel();
  box->Destroy();
  Wait(0.6f);
  EXPECT_TRUE(RewardMoveManager::MoveCanvas()->GetInChildren<GUIItemNum>());
  // Lets what still flies land before the fixture is taken down.
  Wait(3);
}

TEST_F(RewardFlightTest, SimpleRewardsAreCreditedWhenTheyHaveGone) {
  const int coins = user().Gems;
  SimpleRewardManager::Instance().PlayRewardEff({.items = {{Give({BoostProductId::Coin, 40}).front()}}});
  Wait(1);
  EXPECT_EQ(user().Gems, coins);
  Wait(1);
  EXPECT_EQ(user().Gems, coins + 40);
}

}  // namespace
