// A parcel a day, each once, and the grand prize for who has all four, whenever the store answers.
#include "events/fourdaygift/FourDayGiftWindows.h"

#include "cards/CollectCardsMgr.h"
#include "cards/WildCards.h"
#include "support/Purchases.h"
#include "support/TimedEvents.h"
#include "ui/core/GUIManager.h"
#include "ui/popups/AutoPopUIManager.h"

namespace {

using namespace events;

// Buys the parcels of a run and checks when the grand prize comes, also across runs and
// interruptions. BuyDay() goes the whole way through the store and its windows. Other tests set
// purchasedDaysMask, with bit 0 for day 1, and hand OnBought() an offer made of run and day, such
// as ":4" after the run's name. Land() comes before the coins are compared.
struct FourDayGiftTest : tests::TimedEvents, tests::Purchases {
  FourDayGiftManager& gift = FourDayGiftManager::Instance();
  FourDayGiftActivityData& data = FourDayGiftActivityData::Instance();
  static constexpr int kGrandPrize = 3000;

  FourDayGiftTest() : TimedEvents({"FourDayGiftConfigTable", "RewardReplaceTable"}) {
    // Emptied before Begin(), so that the grand prize is the coins of kGrandPrize; with an album
    // it would be a wild card.
    config::GameTable::CollectCardGuaranteedTableAsset = {};  // there is no album
    user().MaxLevel = 171;
    user().AppTime = core::DateTime(2026, 3, 9, 9);  // a Monday
    Begin();
    Answer("paid");
    Click("CloseBtn");  // of its page, which has come by itself
  }
  void PassDays(int days) { user().AppTime = user().AppTime.Get().AddDays(days); }
  void BuyDay(int day) {
    EXPECT_TRUE(gift.TryPurchase(day, shop::PurchaseFrom::IconClick)) << day;
    TimedEvents::Wait(2);
    Click("OKBtn_obj");  // "Thank you"
    TimedEvents::Wait(4);
    Land();
  }
};

TEST_F(FourDayGiftTest, ADayOpensEachMorningAndAllFourBringTheGrandPrizeOnce) {
  ASSERT_TRUE(gift.IsOpen());
  EXPECT_FALSE(gift.TryPurchase(2, shop::PurchaseFrom::IconClick)) << "it opens tomorrow";
  // From nine in the morning, 23 hours lead to eight the next day: parcels open then and not at
  // midnight.
  EXPECT_EQ(gift.GetUnlockCountdown(2), 23 * 3600);
  BuyDay(1);
  EXPECT_FALSE(gift.TryPurchase(1, shop::PurchaseFrom::IconClick));
  PassDays(3);
  EXPECT_EQ(gift.GetDefaultSelectDay(), 4);
  // Day 3 is left for last, so the prize has to depend on all four days and not on buying the
  // fourth.
  for (const int day : {4, 2}) BuyDay(day);
  // What the parcel itself brings is read beforehand, to tell its coins from those of the grand
  // prize.
  const int coins = user().Gems, parcel = gift.GetSlotRewardsForDay(3, 1)[0].rewardNum;
  BuyDay(3);
  // Further checks would bring a second prize to light if the first weren't marked as given.
  for (int i = 0; i < 3; ++i) {
    Check();
    TimedEvents::Wait(2);
    Land();
  }
  EXPECT_EQ(user().Gems, coins + parcel + kGrandPrize);
  EXPECT_FALSE(gift.IsOpen());
}

struct FourDayGiftWithAlbumTest : FourDayGiftTest {};  // of a process of its own: the others have none

// The player has a card to choose, also after a new start.
TEST_F(FourDayGiftWithAlbumTest, TheGrandPrizeIsAWildCardWhileThereIsAnAlbum) {
  // Brings back the guaranteed table, which the fixture has emptied, with the others of the album;
  // the Check() that follows lets the album begin.
  tests::LoadTables({"TimeActivityExtendTable", "CollectCardTable", "CollectCardBookTable",
                     "CollectCardPackTable", "CollectCardGuaranteedTable", "CollectCardActiveLayerTable",
                     "CollectCardWildCardRuleTable"});
  Check();
  cards::CollectCardsData::Instance().IsAlertFirstOpen = true;  // its page may have to wait
  ASSERT_TRUE(cards::CollectCardsMgr::Instance().TakesCards());
  EXPECT_TRUE(FourDayGiftManager::HasWildCardGrandPrize());
  // Days 1 to 3 are bought, so the offer ":4" makes the mask 0b1111 and the prize due.
  data.purchasedDaysMask = 0b0111;
  gift.OnBought({.offer = gift.Run() + ":4"});
  EXPECT_EQ(data.grandPrizeState, int(FourDayGiftGrandPrizeState::PendingWildCardUnlockAnim));
  PassDays(7);
  for (int i = 0; i < 4; ++i) Check();
  const auto& claims = cards::NativeWildCardRewardData::Instance().claims;
  // The prize was still pending as its run ended; after a week and four checks it must be there
  // once, neither lost nor doubled.
  ASSERT_EQ(claims.Count(), 1);
  EXPECT_EQ(claims[0].source.Get(), "FourDayGift");
}

TEST_F(FourDayGiftTest, WhatIsPaidInALaterRunCountsForTheOneBefore) {
  const int coins = user().Gems;
  // Kept as a copy, because Run() names another run after the week has passed.
  const std::string run = gift.Run();
  data.purchasedDaysMask = 0b0011;
  PassDays(7);
  for (int i = 0; i < 4; ++i) Check();
  ASSERT_NE(gift.Run(), run);
  // The old run had days 1 and 2. Day 4 makes three of them and brings nothing yet; day 3
  // completes 0b1111 and brings the 3000, while the progress of the new run stays 0.
  gift.OnBought({.offer = run + ":4"});
  Land();
  EXPECT_EQ(user().Gems, coins);
  gift.OnBought({.offer = run + ":3"});
  Land();
  EXPECT_EQ(user().Gems, coins + kGrandPrize);
  EXPECT_EQ(gift.GetPurchasedProgress(), 0);
}

TEST_F(FourDayGiftTest, AGrandPrizeIsOfferedAgainWhenAnotherPhonesDataHaveClearedTheQueue) {
  const int coins = user().Gems;
  data.purchasedDaysMask = 0b0111;
  gift.OnBought({.offer = gift.Run() + ":4"});
  // Entering a level keeps the prize's window from opening before the queue is cleared, so the
  // offer has to be made anew at home.
  GoTo(app::ENState::enGamePlay);
  Check();
  core::EventDispatcher::Notify(ui::event::AutoUIPopCheckClear);
  ui::GUIManager::Instance().CloseAllUI();
  GoTo(app::ENState::enMain);
  Check();
  TimedEvents::Wait(3);
  Land();
  EXPECT_EQ(user().Gems, coins + kGrandPrize);
}

// The player was in a level before its window came, and is at home again a week later.
TEST_F(FourDayGiftTest, AGrandPrizeThatStillWaitsIsGivenOnceAsTheNextRunBegins) {
  const int coins = user().Gems;
  data.purchasedDaysMask = 0b0111;
  gift.OnBought({.offer = gift.Run() + ":4"});
  GoTo(app::ENState::enGamePlay);
  // The run changes while he is still in the level, so the prize of the old one has to outlast the
  // start of the new one.
  PassDays(7);
  for (int i = 0; i < 4; ++i) Check();
  GoTo(app::ENState::enMain);
  TimedEvents::Wait(3);
  Land();
  EXPECT_EQ(user().Gems, coins + kGrandPrize);
  EXPECT_EQ(data.grandPrizeState, int(FourDayGiftGrandPrizeState::None))
      << "that of the new run is to be won";
}

}  // namespace
