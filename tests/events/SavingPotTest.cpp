// The piggy bank holds what it held when it was paid for.
#include "engine/text/Language.h"
#include "events/savingpot/SavingPotWindows.h"
#include "level/LevelManager.h"
#include "shop/purchase/PurchaseKinds.h"
#include "shop/strategy/GiftOrderChooseManger.h"
#include "shop/wares/ShopManager.h"
#include "support/MissingPictures.h"
#include "support/Purchases.h"
#include "support/TimedEvents.h"

namespace {

using namespace events;
using enum SavingPotGatherCoinType;

// Fills the piggy bank with wins, sells it with payments that come at once or late, and moves it
// from one run to the next, comparing the saved count and rank with the player's coins. Win()
// makes the level manager worth a given number of coins and lets the pot take them in. The state
// lives in user(), so a test can start from a bank that is already filled.
struct SavingPotTest : tests::TimedEvents, tests::Purchases {
  SavingPotActivityManager& pot = SavingPotActivityManager::Instance();
  SavingPotTest() : TimedEvents({"SavingPotRankTable"}) {
    user().MaxLevel = 28;
    Begin();
    Answer("paid");
  }
  // Events hear of a win a moment before its coins are counted.
  void Win(int coins) {
    auto& level = level::LevelManager::Instance();
    // Adds only what is lacking: if the win is worth 10 now and 40 are wanted, 30 are added, so
    // wins in a row don't pile up.
    level.CollectCoin += coins - level.CoinsOfWinNow();
    pot.SyncRealData();
  }
};

TEST_F(SavingPotTest, WinsFillItManyTimesOverUntilItIsFull) {
  ASSERT_TRUE(pot.IsOpen());
  Win(40);
  // The bank takes each coin three times over: 40 * 3 = 120.
  EXPECT_EQ(user().SavingPotCoinCount, 120);
  EXPECT_EQ(pot.GatherCoinType(), Min);
  pot.Buy();
  EXPECT_TRUE(store().Book().empty()) << "there isn't enough in it";
  // These would add 40 * 120 = 4800, so the 2000 below is the limit and not a sum.
  for (int i = 0; i < 40; ++i) Win(40);
  EXPECT_EQ(user().SavingPotCoinCount, 2000);
  EXPECT_EQ(pot.CurrentCollectNum(), 0);
  EXPECT_TRUE(pot.CheckPopSavingPotWindow());
}

TEST_F(SavingPotTest, WinsFillItWhileItsPicturesAreStillToCome) {
  const tests::MissingPictures pictures{{"savingpotactivity"}};
  ASSERT_FALSE(pot.IsOpen());
  Win(40);
  EXPECT_EQ(user().SavingPotCoinCount, 120);
}

TEST_F(SavingPotTest, PaysWhatItHeldWhenItWasBoughtAndKeepsTheRest) {
  Answer("deferred 3");
  user().SavingPotCoinCount = 1200;
  const int coins = user().Gems;
  pot.Buy();
  TimedEvents::Wait(1);
  Win(100);  // 300 more
  TimedEvents::Wait(6);
  Land();
  EXPECT_EQ(user().Gems, coins + 1200);
  EXPECT_EQ(user().SavingPotCoinCount, 300);
  EXPECT_EQ(user().SavingPotRank, 2) << "a larger one follows";
}

TEST_F(SavingPotTest, IsNeverDearerThanCoinsInTheShop) {
  for (const SavingPotRankData& bank : config::GameTable::SavingPotRankTableAsset.Rows())
    for (const shop::Ware& coins : shop::ShopManager::Instance().LookUpByType(shop::EnStoreWaresType::Coin)) {
      // A bank is compared only with coins that cost as much as it does or less.
      if (coins->DollarPrice > shop::PriceSteps::PriceOf(bank.ShopId)) continue;
      EXPECT_GE(bank.MinCoinCount, coins->Contents.front().rewardNum) << bank.Rank;
    }
}

TEST_F(SavingPotTest, TheMarkStandsWhereItsBarReachesItAlsoFromTheRight) {
  engine::CurrentLanguage = {"ar", "ar", true};
  user().SavingPotRank = 2;
  // One coin short of the minimum, the bar ends just before the mark.
  user().SavingPotCoinCount = pot.Row().MinCoinCount - 1;
  pot.OpenPageOnTap();
  TimedEvents::Wait(1);
  const auto corners = engine::RectTransform::Of(*Find("Fill"))->WorldCorners();
  // Read from the right, the bar ends at its left edge, which is the smaller x.
  const float end = std::min(corners[0].x, corners[2].x), mark = Find("MiddleCoin_obj")->Position().x;
  EXPECT_NEAR(mark, end, 60);
  // The language is global and would stay Arabic for the tests that follow.
  engine::CurrentLanguage = {};
}

// They were paid late, and he has seen them arrive in a level: home has only to thank for them.
TEST_F(SavingPotTest, CoinsFlyOnce) {
  // The case without a window goes first; a window left by the other one would spoil its check.
  for (const bool isStillToCome : {false, true}) {
    shop::PurchaseKinds::Find(shop::EnStoreWaresType::SavingPotGiftBag)
        ->Show({.contents = {{boosters::BoostProductId::Coin, 1200}}, .isParked = isStillToCome});
    EXPECT_EQ(UICtrlSavingPotBuyCoinSuccess::UICtrl() != nullptr, isStillToCome);
  }
}

TEST_F(SavingPotTest, WhatIsPaidInALaterRunLeavesTheBankThereAlone) {
  Answer("deferred 3");
  user().SavingPotCoinCount = 1200;
  const int coins = user().Gems;
  pot.Buy();
  TimedEvents::Wait(1);
  // The number of openings tells the runs apart, so the payment now belongs to an earlier one: its
  // 1200 are paid out, and nothing is taken from the 500.
  ++user().SavingPotOpenTimes;
  user().SavingPotCoinCount = 500;
  TimedEvents::Wait(6);
  Land();
  EXPECT_EQ(user().Gems, coins + 1200);
  EXPECT_EQ(user().SavingPotCoinCount, 500);
}

// The next run begins with the larger bank.
TEST_F(SavingPotTest, WhatIsPaidBetweenTwoRunsCountsForTheNext) {
  user().SavingPotCoinCount = 1200;
  activities::ActivityRecord(pot.Def.ActivityID).SetClosed(user().AppTime);
  pot.OnBought({.offer = "1:" + std::to_string(user().SavingPotOpenTimes.Get())});
  EXPECT_EQ(user().SavingPotRank, 1);
  EXPECT_TRUE(user().SavingPotLastIsBuy);
}

}  // namespace
