// He pays on his phone, which is switched off before the answer. The store tells his tablet, which knows of no tap.
#include "events/chaingift/NewChainGiftManager.h"
#include "events/coinbonanza/CoinBonanzaActivityManager.h"
#include "events/fourdaygift/FourDayGiftManager.h"
#include "events/gifttrain/EverlastingTreasureManager.h"
#include "events/savingpot/SavingPotActivityManager.h"
#include "events/season/SeasonActivityManager.h"
#include "shop/purchase/IAPManager.h"
#include "shop/purchase/PaymentData.h"
#include "shop/wares/ShopManager.h"
#include "support/MissingPictures.h"
#include "support/Purchases.h"
#include "support/Server.h"
#include "support/TimedEvents.h"

namespace {

using namespace events;
using shop::EnStoreWaresType;

// Pays for wares with an order that reaches a device which has no record of the tap, and checks
// what comes of it. Begin has to run before BuyThere, since it sets the day in March 2026 on which
// the offer under test is looked at and notes the coins. Gained counts from that note over the
// whole test, so its sums add up from one purchase to the next.
struct OtherPhonesOrdersTest : tests::TimedEvents, tests::Purchases {
  int coins = 0;

  OtherPhonesOrdersTest()
      : TimedEvents({"BubbleGiftRewardTable", "CoinBonanzaTable", "EverlastingTreasureRewardTable",
                     "EverlastingTreasureTable", "FourDayGiftConfigTable", "GlobalConfigTable",
                     "NewChainGiftConfigTable", "NewChainGiftTierTable", "OnePlusNGiftTable",
                     "SavingPotRankTable", "SeasonActivityTable", "SeasonThemeTable"}) {
    user().MaxLevel = 60;
  }
  // The gems are noted last, so whatever the start of the events does to them doesn't count as
  // gained.
  void Begin(int day) {
    user().FixAppTime(core::DateTime(2026, 3, day, 12));
    TimedEvents::Begin();
    coins = user().Gems;
  }
  void BuyThere(int shopId) {
    // The silent store takes the order and says nothing, and clearing the payments removes what
    // this device knows of the tap. Only then may the answer be "paid", or the order would find
    // its own promise.
    Answer("silent");
    Buy(shopId), TimedEvents::Wait(1);
    shop::PaymentData::Instance().payments.Clear();
    Answer("paid");
    TimedEvents::Wait(1);
  }
  int Gained() { return Land(), user().Gems - coins; }
};

TEST_F(OtherPhonesOrdersTest, BringWhatAWareOfEachKindHolds) {
  using enum EnStoreWaresType;
  // These open something in place of it; the ladder's coins come by themselves.
  const std::set<EnStoreWaresType> open{SeasonActivity, SeasonActivitySvip, TurntableGift, MergePass,
                                        CoinBonanza};
  Begin(2);
  Answer("silent");
  for (int i = 1; i <= int(GemDashPack); ++i) {
    const auto type = EnStoreWaresType(i);
    SCOPED_TRACE(core::NameOf(type));
    const auto wares = shop::ShopManager::Instance().LookUpByType(type);
    if (wares.empty() || !shop::IAPManager::Instance().IsSold(*wares.front())) continue;
    BuyThere(wares.front()->ID);
    const auto& payments = shop::PaymentData::Instance().payments;
    // BuyThere has cleared what came before, so the one payment belongs to this ware's order.
    ASSERT_EQ(payments.Count(), 1);
    EXPECT_TRUE(payments[0].isDelivered);
    // Two booleans that must differ: the contents are empty exactly for the kinds in open.
    EXPECT_NE(payments[0].Contents().empty(), !open.contains(type));
  }
}

TEST_F(OtherPhonesOrdersTest, WaitForTheCloudWhichKnowsHowFarHeIs) {
  constexpr int kCoins = 101;
  auto server = std::make_unique<tests::SilentServer>();
  Begin(2);
  BuyThere(kCoins);
  TimedEvents::Wait(5);
  // Nothing may be given in these five seconds while the server is silent. Once it is gone, one
  // second is enough for the 1000.
  EXPECT_EQ(Gained(), 0);
  server.reset();  // there is nothing more to wait for
  TimedEvents::Wait(1);
  EXPECT_EQ(Gained(), 1000);
}

TEST_F(OtherPhonesOrdersTest, MoveThePathOnlyPastItsNextGift) {
  constexpr int kFourth = 6211, kEighth = 6212;
  Begin(13);
  NewChainGiftActivityData& path = NewChainGiftActivityData::Instance();
  path.current_rank = 4;
  // The later gift is paid first: at rank 4 it must leave the path where it is. Then the gift that
  // is next moves it on to 5.
  BuyThere(kEighth);
  EXPECT_EQ(path.current_rank, 4);
  BuyThere(kFourth);
  EXPECT_EQ(path.current_rank, 5);
}

TEST_F(OtherPhonesOrdersTest, PullUpTheTrainOnlyByItsFirstWagon) {
  constexpr int kSixth = 32, kNinth = 33;
  Begin(9);
  user().EverlastingTreasureCurStage = 6;
  BuyThere(kNinth);
  EXPECT_EQ(user().EverlastingTreasureCurStage, 6);
  BuyThere(kSixth);
  EXPECT_EQ(user().EverlastingTreasureCurStage, 7);
}

TEST_F(OtherPhonesOrdersTest, BringTheBankWithWhatIsInItNow) {
  constexpr int kFirst = 901;
  Begin(10);
  user().SavingPotCoinCount = 1500;
  BuyThere(kFirst);
  EXPECT_EQ(Gained(), 1500);
  EXPECT_EQ(user().SavingPotRank, 2);
  EXPECT_EQ(user().SavingPotCoinCount, 0);
  // The same ware is paid again, but by now the bank has rank 2 and 300 in it. The order brings
  // 1000, neither 300 nor 1500, and leaves the 300 alone.
  user().SavingPotCoinCount = 300;
  BuyThere(kFirst);
  EXPECT_EQ(Gained(), 1500 + 1000) << "so much was in there at least";
  EXPECT_EQ(user().SavingPotCoinCount, 300) << "this is another one";
}

TEST_F(OtherPhonesOrdersTest, BringAllThatLiesInAParcelAndCountForItsDay) {
  Begin(12);
  FourDayGiftManager& parcels = FourDayGiftManager::Instance();
  BuyThere(parcels.GetShopInfoForDay(3)->ID);
  EXPECT_TRUE(parcels.IsDayPurchased(3));
  size_t things = 0;
  for (int slot = 1; slot <= FourDayGiftManager::kSlots; ++slot)
    things += parcels.GetSlotRewardsForDay(3, slot).size();
  EXPECT_EQ(shop::PaymentData::Instance().payments[0].contents.Count(), int(things));
}

TEST_F(OtherPhonesOrdersTest, BringThisSeasonsTicket) {
  constexpr int kGolden = 1;
  user().SeasonActivityIsWaitPassLevelForNextLoop = false;
  Begin(2);
  BuyThere(kGolden);
  EXPECT_TRUE(SeasonActivityManager::HasTicket());
}

// The tablet is new, or full.
TEST_F(OtherPhonesOrdersTest, BringThisSeasonsTicketWithoutItsPictures) {
  constexpr int kGolden = 1;
  const tests::MissingPictures pictures{{"season"}};
  user().SeasonActivityIsWaitPassLevelForNextLoop = false;
  Begin(2);
  BuyThere(kGolden);
  EXPECT_TRUE(SeasonActivityManager::HasTicket());
}

// Nobody knows in which run he has paid for it.
TEST_F(OtherPhonesOrdersTest, BringTheWholeLadderAtOnce) {
  Begin(16);
  CoinBonanzaActivityManager& ladder = CoinBonanzaActivityManager::Instance();
  BuyThere(ladder.ShopIds()[0]);
  // One order for the first of the ladder's wares brings the total of the ladder, yet the run of
  // today isn't marked as bought.
  EXPECT_EQ(Gained(), ladder.GetTotalCoinNum());
  EXPECT_FALSE(user().IsPurchaseCoinBonanza);
}

}  // namespace
