// What follows from the history of purchases: the kind of buyer, the price of the next offer, and who may come by
// itself.
#include <algorithm>

#include "core/EventDispatcher.h"
#include "level/windows/LevelWindowEvents.h"
#include "net/cloud/OtherGame.h"
#include "player/UserEvents.h"
#include "records/GoodsPurchase.pb.h"
#include "rewards/ServerGifts.h"
#include "shop/banners/PurchaseBanners.h"
#include "shop/purchase/GoodsPurchaseInfoManager.h"
#include "shop/purchase/PaidGoods.h"
#include "shop/strategy/GiftOrderChooseManger.h"
#include "shop/strategy/PurchasePopManager.h"
#include "shop/strategy/SkuTimeIdCacheManager.h"
#include "shop/wares/ShopManager.h"
#include "support/Player.h"

namespace {

using namespace shop;
using core::DateTime;
using db::UserPurchaseGroupTag;

// Writes a history of purchases and checks what the shop concludes from it: the sums spent, the
// group of the buyer, the step of the next offer and the recommended pack. Bought makes an entry
// as of so many days before 10 March 2026, and the tests then ask the managers, some of which have
// to be told first to reckon anew. Further tests cover the order of the history after a merge, the
// limits of offers that come by themselves, the choice of banners and the weekly change of the
// arrangement.
struct PurchaseStrategyTest : tests::Player {
  PurchaseStrategyTest() { tests::LoadTables({"ShopTable", "SalesSKUTable", "PurchasePopTable"}); }
  GoodsPurchaseInfoManager& history = GoodsPurchaseInfoManager::Instance();

  void Bought(int shopId, float price, int daysAgo = 0) {
    // The clock stands still only until Bought returns: the entry gets the older time, and what is
    // asked afterwards isn't asked in the past.
    const core::StoppedClock then(DateTime(2026, 3, 10, 12, 0, 0, core::DateTimeKind::Utc).AddDays(-daysAgo));
    user().IsPurchaseGood = true;
    history.RecordGoodsPurchaseInfo(shopId, price, "show_click");
  }
};

TEST_F(PurchaseStrategyTest, TellsHowMuchWasSpentLately) {
  config::GameTable::ShopTableAsset.Add({.ID = 9100, .Type = EnStoreWaresType::SeasonActivity});
  Bought(101, 1.99f, 40);
  Bought(102, 4.99f, 10);
  // At 50 it would be the dearest of all five, so the 19.99 expected below shows that a ware
  // missing from the table is passed over.
  Bought(4711, 50, 5);  // no longer sold
  Bought(103, 9.99f, 3);
  Bought(9100, 19.99f, 1);
  EXPECT_FLOAT_EQ(history.GetLastNTimesHighestConsumeMoney(5, false), 19.99f);
  EXPECT_FLOAT_EQ(history.GetLastNTimesHighestConsumeMoney(5, true), 9.99f) << "without the season's pass";
  EXPECT_FLOAT_EQ(history.GetLastNTimesTotalConsumeMoney(1, true), 9.99f) << "the one before it instead";
  // Left are 4.99 and 9.99, which make 14.98: the 1.99 is 40 days old, the 50 is no longer sold
  // and the 19.99 is the pass.
  EXPECT_FLOAT_EQ(history.GetLastNDaysTotalConsumeMoney(30, true), 14.98f);
  // These are 103 and 9100, three days and one day old.
  EXPECT_EQ(history.GetLastNDaysTotalPurchaseCount(5), 2);
}

TEST_F(PurchaseStrategyTest, TellsBuyersApart) {
  using enum UserPurchaseGroupTag;
  history.UpdateUserGoodsPurchaseInfo();
  EXPECT_EQ(user().UserPurchaseGroupTag, Unpaid);
  // Nothing bought is -1 and not 0.
  EXPECT_FLOAT_EQ(user().Purchase_Max_Price, -1);
  Bought(101, 1.99f, 20);
  EXPECT_EQ(user().UserPurchaseGroupTag, Ungroup);
  Bought(103, 9.99f, 20);
  // The second round sees the group after it was reckoned anew from the same history, which must
  // not change it.
  for (int start = 0; start < 2; ++start) {
    EXPECT_EQ(user().UserPurchaseGroupTag, Possible_High_Value);
    history.UpdateUserGoodsPurchaseInfo();
  }
  // At this level the 9.99 of before no longer holds the group up: one more purchase of 1.99 makes
  // it Small_Price.
  user().MaxLevel = 300;  // long after that
  Bought(101, 1.99f, 19);
  EXPECT_EQ(user().UserPurchaseGroupTag, Small_Price);
  Bought(104, 19.99f, 18);
  EXPECT_EQ(user().UserPurchaseGroupTag, Medium_Price);
  Bought(105, 49.99f, 17);
  EXPECT_EQ(user().UserPurchaseGroupTag, High_Value);
  Bought(101, 1.99f, 16);
  EXPECT_EQ(user().UserPurchaseGroupTag, High_Value) << "for good";
  for (int i = 0; i < 3; ++i) Bought(106, 99.99f, 15);
  EXPECT_EQ(user().UserPurchaseGroupTag, Super_Value);
  EXPECT_EQ(user().UserDynamicPurchaseGroupTag, Super_Value);
  // The last purchase was on 23 February, 107 days before this date. The dynamic tag falls to
  // Loss_High_Value for that pause.
  const core::StoppedClock later(DateTime(2026, 6, 10, 12, 0, 0, core::DateTimeKind::Utc));
  history.UpdateUserGoodsPurchaseInfo();
  EXPECT_EQ(user().UserDynamicPurchaseGroupTag, Loss_High_Value);
}

TEST_F(PurchaseStrategyTest, KnowsABuyerFromAnotherPhone) {
  // The entry goes straight into the player's data, past Bought, so IsPurchaseGood isn't set by
  // hand. The event has to derive it, and the highest price too.
  user().AddGoodsPurchaseInfo({.GoodsId = 103,
                               .GoodsPrice = 9.99f,
                               .GoodsPurchaseTime = DateTime::Now().Ticks(),
                               .GoodPurchaseArchiveLevel = 12});
  core::EventDispatcher::Notify(level::event::OnApplyDataEnd);
  EXPECT_TRUE(user().IsPurchaseGood);
  EXPECT_FLOAT_EQ(user().Purchase_Max_5_Price, 9.99f);
}

// The cloud is asked more than once whether he goes on with it.
TEST_F(PurchaseStrategyTest, WhatWasBoughtInAnotherGameStandsInItsPlaceAndOnce) {
  Bought(101, 1.99f, 50);
  Bought(104, 19.99f);
  Game::Proto::ConfGoodsPurchaseInfo other;
  for (const int daysAgo : {60, 40}) {
    auto& purchase = *other.add_list();
    purchase.set_goods_id(102);
    purchase.set_goods_price(4.99f);
    purchase.set_goods_purchase_time(DateTime::Now().AddDays(-daysAgo).Ticks());
  }
  // The same history comes twice and may add its two entries only once.
  for (int i = 0; i < 2; ++i) net::OtherGame::KeepHistory(other.SerializeAsString());
  for (int start = 0; start < 2; ++start) {
    SCOPED_TRACE(start);
    std::vector<int> goods;
    for (const auto& purchase : user().Purchases()) goods.push_back(purchase.GoodsId);
    // By age these are 60, 50, 40 and 0 days. The second round checks the same after a restart,
    // from what was stored.
    EXPECT_EQ(goods, (std::vector{102, 101, 102, 104}));
    // The last entry is today's 104. Had the other game's been put at the end, this would say 40.
    EXPECT_EQ(history.GetLastPurchaseIntervalDays(), 0);
    Restart();
  }
}

// Another phone's come late. Where one that is newer than the oldest is forgotten, it is given once more.
TEST_F(PurchaseStrategyTest, PaidGoodsAndGiftsAreForgottenByTheirTime) {
  // kKept has to match the number that both lists hold, for the test goes exactly one beyond it.
  constexpr int kKept = 100, kNew = 1000;
  PaidGoods& goods = PaidGoods::Instance();
  rewards::ServerGifts& gifts = rewards::ServerGifts::Instance();
  goods.Clear(), gifts.Clear();
  const Payment payment;
  const auto keep = [&](int time) {
    goods.Keep(payment, time);
    gifts.Keep({"mate", std::to_string(time), {}, time});
  };
  // Time 1 comes second, followed by 1001 to 1099, which makes 101 entries. The one to go is time
  // 1, though 1000 came before it; dropping by order of arrival would lose 1000.
  keep(kNew), keep(1);
  for (int i = 1; i < kKept; ++i) keep(kNew + i);
  EXPECT_EQ(goods.payments[0].paidAt, kNew);
  EXPECT_TRUE(gifts.Has("mate", std::to_string(kNew)));
}

TEST_F(PurchaseStrategyTest, AnOfferIsOneStepAboveWhatWasPaidAndComesDownAfterAPause) {
  struct Case {
    float price;
    int daysAgo, step;
  };
  const GiftOrderChooseManger& chooser = GiftOrderChooseManger::Instance();
  EXPECT_EQ(chooser.GetGiftOrder(GiftType::TurntableGift), -1) << "nothing was bought";
  // The price sets the step, 3 being the highest here: 4.99 and 49.99 both give it. A pause of two
  // days changes nothing, three days take one step off, and after thirty it is 1 and not less.
  for (const Case& each : {Case{0.99f, 0, 1}, Case{1.99f, 0, 2}, Case{4.99f, 0, 3}, Case{49.99f, 0, 3},
                           Case{4.99f, 2, 3}, Case{4.99f, 3, 2}, Case{4.99f, 30, 1}}) {
    SCOPED_TRACE(testing::Message() << each.price << " " << each.daysAgo << " days ago");
    // Without this the dearer purchases of earlier cases would still count.
    user().ResetLocalUserDatas();
    Bought(101, each.price, each.daysAgo);
    EXPECT_EQ(chooser.GetGiftOrder(GiftType::TurntableGift), each.step);
  }
}

TEST_F(PurchaseStrategyTest, RecommendsThePackAboveTheDearestPurchase) {
  struct Case {
    float price;
    int rank;
  };
  ShopManager& shop = ShopManager::Instance();
  shop.Init();
  EXPECT_EQ(shop.GetFoldGoodsRank(), 0);
  // The purchases pile up here, so the prices have to rise from case to case for each to be the
  // dearest. 4.99 and 9.99 share rank 2.
  for (const Case& each :
       {Case{1.99f, 1}, Case{4.99f, 2}, Case{9.99f, 2}, Case{19.99f, 3}, Case{99.99f, 5}}) {
    Bought(101, each.price);
    // The rank is asked only after Init has run on the new history.
    shop.Init();
    EXPECT_EQ(shop.GetFoldGoodsRank(), each.rank) << each.price;
  }
}

// Each discount is against as much bought as the smallest coin pack.
TEST_F(PurchaseStrategyTest, DiscountsAreTrue) {
  // Worth in coins by reward id. Looking up an id that isn't listed adds it with 0, so such a
  // reward counts for nothing in the sum.
  std::map<int, float> coins{{1, 400}, {2, 300}, {3, 200}, {5, 300}, {6, 600}, {7, 500}, {10, 900}, {11, 1}};
  const auto& wares = config::GameTable::ShopTableAsset;
  // The dollars for one coin, taken from pack 101 with its 1000 coins.
  const float coinPrice = wares.Lookup(101)->DollarPrice / 1000;
  for (const ShopTableData& row : wares.Rows()) {
    const auto contents = StoreWaresInfo(row).Contents;
    if (contents.empty()) continue;  // its offer decides what is in it
    float worth = 0;
    const auto hasNoPrice = [&](const auto& reward) { return coins[reward.rewardId] == 0; };
    if (std::ranges::all_of(contents, hasNoPrice)) continue;  // energy or gems of an event
    for (const auto& reward : contents) {
      worth += coins[reward.rewardId] * float(reward.rewardNum) * coinPrice;
    }
    // What is left of the worth after the discount must reach the price: contents worth 4.00 at 50
    // percent off leave 2.00, which allows a price of 1.99. The cent is for rounding.
    EXPECT_GE(worth * (1 - row.Discount / 100) + 0.01f, row.DollarPrice) << row.Name;
  }
}

int s_opened = 0;
// An offer that is due at any time and only counts its openings, so that nothing but the limits
// can hold it back.
const core::Registration<PurchasePops> s_pops([](PurchasePops& pops) {
  pops.Add({.id = ui::UIPopDefinitionEnum::MAIN_AND_LOGIN_SAVINGPOT,
            .kind = PurchasePopEnum::SavingPot,
            .open = [] { ++s_opened; },
            .isDue = [] { return true; }});
});

TEST_F(PurchaseStrategyTest, AnOfferThatWasSeenKeepsToTheLimits) {
  PurchasePopManager& pops = PurchasePopManager::Instance();
  pops.RegisterAll();
  s_opened = 0;
  pops.CheckLoginCondition();
  pops.CheckBackToMainCondition(true, true, false);
  EXPECT_EQ(s_opened, 2) << "the first time it comes whatever they say: until he has seen it";
  // From here on it counts as seen. The three further checks would otherwise bring s_opened to 5.
  pops.OnOpened(ui::UIPopDefinitionEnum::MAIN_AND_LOGIN_SAVINGPOT);
  for (int i = 0; i < 3; ++i) pops.CheckBackToMainCondition(true, true, false);
  EXPECT_EQ(s_opened, 2) << "they allow none while they are missing";
}

// Choose is only asked for types, so no banner has to be built.
struct NoBanner {
  static ui::IUICtrlBase* OpenChildUI(engine::Node*, BannerData) { return nullptr; }
};
bool s_isFirstBagOn = false;
const core::Registration<PurchaseBanners> s_banners([](PurchaseBanners& banners) {
  using enum ENGiftBagType;
  constexpr auto kMoves = PurchasePositionType::AddFiveActivity;
  banners.Add<NoBanner>(addFiveBagNew, kMoves, [] { return true; });
  banners.Add<NoBanner>(iceBag_099, kMoves, [] { return true; });
  banners.Add<NoBanner>(iceBag_299, kMoves, [] { return s_isFirstBagOn; });
});

TEST(PurchaseBannersTest, TheFirstThatIsOnTakesItsPlace) {
  tests::LoadTables({"PurchaseBannerShowTable"});
  const auto shown = [] {
    std::vector<int> types;
    for (const PurchaseBanner& banner : PurchaseBanners::Choose(PurchasePositionType::AddFiveActivity)) {
      types.push_back(int(banner.type));
    }
    return types;
  };
  // While the switch is off, iceBag_299 is left out. Once it is on, 27 appears where 28 stood, and
  // 166 keeps its own place: one banner for each place, not all that are on.
  EXPECT_EQ(shown(), (std::vector{28, 166}));
  s_isFirstBagOn = true;
  EXPECT_EQ(shown(), (std::vector{27, 166}));
  EXPECT_TRUE(PurchaseBanners::Choose(PurchasePositionType::AddLifeActivity).empty());
}

TEST_F(PurchaseStrategyTest, TheArrangementOfOffersComesAnewThoughTheDateWasAhead) {
  SkuTimeIdCacheManager::Instance().GetCyclicalSkuTimeConfig();
  auto& taken = SkuTimeIdCacheData::Instance().last_update_time;
  const DateTime now(2026, 3, 11, 12);
  const std::string past = std::to_string(now.AddDays(-2).Ticks());
  taken = past;
  // An arrangement of Monday 9 March, noon, holds until the 16th. By the uncertain date, 20 April,
  // it would be over, and still it has to stay.
  user().AppTimeIsValid = false;
  user().AppTime = now.AddDays(40);
  core::EventDispatcher::Notify(player::event::OnAppTimeUpdateSuccess);
  EXPECT_EQ(taken.Get(), past) << "the date isn't certain";
  // Now the stored date lies 40 days ahead. Waiting for its week to end would keep the old
  // arrangement for more than a month, so a certain date before it has to renew it at once.
  taken = std::to_string(now.AddDays(40).Ticks());
  user().FixAppTime(now);
  EXPECT_EQ(taken.Get(), std::to_string(now.Ticks()));
}

TEST(SkuTimeIdTest, TheArrangementOfOffersHoldsUntilMondayMorning) {
  struct Case {
    DateTime from, reset;
  };
  const DateTime monday(2026, 3, 9, 7, 59);  // a Monday
  // The moment of the reset already belongs to the new week: from 7:59 on Monday the next one is
  // seven days off, from 7:00 it is the same morning. Sunday night and the Wednesday before lead
  // to that Monday too.
  for (const Case& each :
       {Case{DateTime(2026, 3, 9, 7, 0), monday}, Case{monday, monday.AddDays(7)},
        Case{DateTime(2026, 3, 8, 23, 0), monday}, Case{DateTime(2026, 3, 4, 10, 0), monday}}) {
    EXPECT_EQ(SkuTimeIdCacheManager::GetNextResetTime(each.from), each.reset) << each.from.ToString();
  }
}

}  // namespace
