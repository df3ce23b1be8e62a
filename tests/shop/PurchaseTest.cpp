// What is paid is had once: whatever the store answers, whenever.
#include "analytics/ReportListener.h"
#include "core/time/TimeUtils.h"
#include "engine/files/Files.h"
#include "engine/loop/Stall.h"
#include "rewards/BackpackManager.h"
#include "rewards/DelayRewardManager.h"
#include "shop/coupons/ShopCouponManager.h"
#include "shop/purchase/GoodsPurchaseInfoManager.h"
#include "shop/purchase/IAPManager.h"
#include "shop/purchase/PaymentData.h"
#include "shop/wares/ShopManager.h"
#include "storage/StorageManager.h"
#include "support/FullDisk.h"
#include "support/Player.h"
#include "support/Purchases.h"
#include "support/Topics.h"

namespace {

using namespace shop;

// Buys from a store that answers by a script, and counts the coins that arrive. Answer sets the
// script, Buy taps, Wait lets time pass, and Gained lands the rewards and compares with the start
// of the test. StartAnew ends the purchase manager and loads the player again, the moment at which
// unsettled orders have to come back. Where a script isn't enough, the tests put in a store of
// their own and call the game's listener themselves. The sums rest on 1000 coins in kCoins, 2700
// in kMoreCoins and 2200 in kPack.
constexpr int kCoins = 101, kMoreCoins = 102, kPack = 8;

struct PurchaseTest : tests::Player, tests::Purchases {
  // Set after the bases are built and before any test buys, so it is what the player begins with.
  const int first = user().Gems;
  PurchaseTest() {
    config::GameTable::ShopTableAsset.Add({.ID = 9001,
                                           .Type = EnStoreWaresType::FestivalPack,
                                           .Name = "festival",
                                           .ContentIndex = 914008,
                                           .SKUIndex = 9001,
                                           .DollarPrice = 1.99f});
    config::GameTable::SalesSKUTableAsset.Add({.ID = 9001, .SKU = "festival"});
  }
  int Gained() { return Land(), user().Gems - first; }
  // The manager is ended before the player is loaded again, so nothing of the old run goes on
  // working with the new data.
  void StartAnew(const std::string& script) {
    IAPManager::Instance().OnDestroy();
    Restart();
    Answer(script);
  }
  // Paid means that the store still waits for the game to confirm. A deferred order doesn't count
  // as unsettled here.
  bool IsSettled() {
    for (const TrialOrder& order : store().Book()) {
      if (order.State == TrialOrderState::Paid) return false;
    }
    return true;
  }
};

TEST_F(PurchaseTest, GivesWhatIsPaidOnceWhateverTheAnswer) {
  struct Case {
    const char* script;
    int coins, afterNewStart;
  };
  int before = 0;
  // The second number is what only a new start brings: the silent store takes the money, and the
  // 1000 come after StartAnew. In the other cases a new start must add nothing.
  for (const Case& each : {Case{"paid", 1000, 0}, Case{"twice", 1000, 0}, Case{"slow 3", 1000, 0},
                           Case{"declined", 0, 0}, Case{"cancelled", 0, 0}, Case{"refunded", 0, 0},
                           Case{"deferred 4", 1000, 0}, Case{"silent", 0, 1000}, Case{"offline", 0, 0}}) {
    SCOPED_TRACE(each.script);
    Answer(std::string("paid, ") + each.script);  // the first is for a pack that is bought before
    Buy(kMoreCoins), Wait(1);
    // The pack bought first is reckoned in at once, so each.coins stands for the second purchase
    // alone.
    before += 2700;
    Buy(kCoins), Wait(6);
    EXPECT_EQ(Gained() - before, each.coins);
    StartAnew("paid");
    EXPECT_EQ(Gained() - before, each.coins + each.afterNewStart);
    EXPECT_TRUE(IsSettled());
    before = Gained();
  }
  // Nine times the first pack, and five times the second: paid, twice, slow, deferred and silent.
  // The order that was told twice stands there once.
  EXPECT_EQ(GoodsPurchaseInfoManager::Instance().GetLastNDaysTotalPurchaseCount(1), 9 + 5);
}

// What the phone calls a dollar depends on its language.
struct PricedStore : NoStore {
  std::string price;
  PhoneStoreListener* listener = nullptr;
  void Connect(PhoneStoreListener& one) override { listener = &one, one.OnStoreConnected(); }
  // Every product gets the price text of the moment, so the loop below can change what the store
  // says without another store.
  void FetchProducts(const std::vector<ProductDefinition>& products) override {
    std::vector<IAPProductInfo> priced;
    for (const ProductDefinition& each : products) priced.push_back({each.Sku, price, 4.99, "USD"});
    listener->OnProductsFetched(priced);
  }
};

TEST_F(PurchaseTest, APriceInDollarsLosesOnlyTheirCountry) {
  PricedStore priced;
  for (const auto& [told, shown] :
       {std::pair("US$4.99", "$4.99"), {"USD 4.99", "USD 4.99"}, {"$4.99", "$4.99"}}) {
    priced.price = told;
    // The manager lets go of the old store before the new one is put in place, and the wait gives
    // it time to fetch the prices.
    IAPManager::Instance().OnDestroy();
    PhoneStore::SetCurrent(&priced);
    IAPManager::Instance().TryInitializePurchasing();
    Wait(1);
    EXPECT_EQ(ShopManager::GetGoodsCurPriceStr(*ShopManager::Instance().LookUpById(kCoins)), shown);
  }
  // priced lives in this test only, so the manager must be done with it before it goes.
  IAPManager::Instance().OnDestroy();
  PhoneStore::SetCurrent(nullptr);
}

TEST_F(PurchaseTest, ADamagedBookOfTheTrialStoreIsBegunAnew) {
  // The text breaks off in the middle of an entry, as after a write that was cut short.
  engine::Files::Write(engine::Files::PersistentFolder() + "/trial_store.json", R"([{"Sku": )");
  StartAnew("paid");
  Buy(kCoins), Wait(1);
  EXPECT_EQ(Gained(), 1000);
}

TEST_F(PurchaseTest, AnOrderBringsItsOwnWareHoweverLate) {
  // The answers go to the purchases in turn: the pack is put off for five seconds, the coins are
  // paid at once.
  Answer("deferred 5, paid");
  Buy(kPack), Wait(1);
  Buy(kCoins), Wait(1);  // meanwhile something else
  EXPECT_EQ(Gained(), 1000);
  Wait(5);
  // The late order brings the 2200 of the pack, not the coins that were tapped last.
  EXPECT_EQ(Gained(), 1000 + 2200);
}

// A kind of its own, for the test: its offer fails the first time.
int s_tries = 0;
// s_run is what the offer says at the tap, s_offer what the delivery was handed. A test changes
// s_run in between to tell the two apart.
std::string s_run, s_offer;
const core::Registration<PurchaseKinds> s_kinds([](PurchaseKinds& kinds) {
  kinds.Add(EnStoreWaresType::FestivalPack, {.Deliver =
                                                 [](const Purchase& purchase) {
                                                   // Only the very first delivery throws. Tests that
                                                   // want the offer ready set s_tries to 1 beforehand,
                                                   // so this makes it 2.
                                                   if (++s_tries == 1)
                                                     throw std::runtime_error("the offer isn't ready");
                                                   s_offer = purchase.offer;
                                                 },
                                             .Run = [](const StoreWaresInfo&) { return s_run; }});
});

TEST_F(PurchaseTest, WhatFailsIsTriedAgainAndNothingOfItGivenTwice) {
  Answer("paid");
  s_run = "run 3, step 4";
  Buy(9001), Wait(1);
  // The offer moves on while the order is unsettled. What is delivered later must still be step 4
  // of run 3, as it stood at the tap.
  s_run = "run 4, step 1";
  EXPECT_FALSE(IsSettled()) << "it stays with the store";
  StartAnew("paid");
  // Exactly one pack: the failed try must not have left its coins behind as well.
  EXPECT_EQ(Gained(), 2200);
  EXPECT_EQ(s_offer, "run 3, step 4");
  EXPECT_TRUE(IsSettled());
}

// He may have another try, and the first one comes as it was promised.
TEST_F(PurchaseTest, WhatTheStoreCallsAnErrorMayBePaid) {
  s_run = "run 5";
  s_tries = 1;  // its offer is ready
  Answer("broken, cancelled");
  Buy(9001);
  // Changed before the store has had time to answer, so "run 5" can only come from the tap.
  s_run = "run 6";
  Wait(2);
  EXPECT_EQ(Gained(), 2200);
  EXPECT_EQ(s_offer, "run 5");
  EXPECT_TRUE(IsSettled());
  Buy(9001), Wait(1);
  // After a cancellation nothing stays open, unlike after the error above, whose promise had to be
  // kept for the payment.
  EXPECT_EQ(PaymentData::Instance().FindOpen("festival"), nullptr) << "he has said no himself";
}

// A store that takes several payments for one product at a time, and says what the test has it say.
struct WillingStore : NoStore {
  PhoneStoreListener* game = nullptr;
  void Connect(PhoneStoreListener& listener) override {
    game = &listener;
    game->OnStoreConnected();
  }
  void FetchProducts(const std::vector<ProductDefinition>& products) override {
    std::vector<IAPProductInfo> infos;
    for (const ProductDefinition& product : products) infos.push_back({.Sku = product.Sku});
    game->OnProductsFetched(infos);
  }
  void ConfirmPurchase(const IAPPurchaseInfo& order) override { game->OnPurchaseConfirmed(order); }
};

// Nobody waits for the next start of the game, and who taps meanwhile has what he wants.
TEST_F(PurchaseTest, AStoreThatWasOutOfReachIsAskedAgain) {
  // A silent fault never reports the connection, an empty one connects but offers no products. Any
  // other text leaves the trial store as it is.
  struct LateStore : TrialStore {
    using TrialStore::TrialStore;
    void Connect(PhoneStoreListener& game) override {
      if (fault == "silent") return;
      TrialStore::Connect(game);
    }
    void FetchProducts(const std::vector<ProductDefinition>& products) override {
      TrialStore::FetchProducts(fault == "empty" ? std::vector<ProductDefinition>() : products);
    }
    std::string fault;
  };
  for (const std::string fault : {"silent", "empty", "none, and he taps at once"}) {
    SCOPED_TRACE(fault);
    StartAnew("paid");
    IAPManager::Instance().OnDestroy();
    LateStore late("paid");
    late.fault = fault;
    PhoneStore::SetCurrent(&late);
    const int before = Gained();
    // The length tells the two real faults from the third text, with which the store works from
    // the start.
    if (fault.size() < 10) {
      Buy(kCoins), Wait(1);
      // What was tapped during the fault must not turn up later by itself.
      engine::PassAsleep(11), Wait(1);
      EXPECT_EQ(Gained(), before);
      late.fault = "";
    }
    // With the fault gone a new tap is enough, without StartAnew, and it brings 1000 once, not the
    // earlier tap's as well.
    Buy(kCoins), Wait(3);
    EXPECT_EQ(Gained(), before + 1000);
    IAPManager::Instance().OnDestroy();
    PhoneStore::SetCurrent(nullptr);
  }
}

struct WillingStoreTest : PurchaseTest {
  WillingStore willing;
  WillingStoreTest() {
    Answer("paid");
    IAPManager::Instance().OnDestroy();
    PhoneStore::SetCurrent(&willing);
    IAPManager::Instance().TryInitializePurchasing();
    s_tries = 1;  // its offer is ready
  }
  // willing is destroyed after this body, so the manager has to let go of it here.
  ~WillingStoreTest() override {
    IAPManager::Instance().OnDestroy();
    PhoneStore::SetCurrent(nullptr);
  }
  // Nobody answers in this time, so the purchase stays open with the run of its tap.
  void BuyIn(const char* run) {
    s_run = run;
    Buy(9001), Wait(0.6f);
  }
  // s_offer is overwritten first: a payment that delivers nothing then returns "nothing" and not
  // the offer of the one before. Each number has to be new, or it would be the same order again.
  std::string Pays(const std::string& number) {
    s_offer = "nothing";
    willing.game->OnPurchasePending({"festival", number, "receipt"});
    Wait(0.1f);
    return s_offer;
  }
};

// By then he may well have bought it on his other phone. What the store never answered stays promised.
TEST_F(WillingStoreTest, AnErrorIsNotPaidByAnOrderOfWeeksLater) {
  // An error keeps its promise for a day, but not for twenty, in either direction of the clock;
  // the order then gets the run of today. Without an answer the promise holds in all three cases.
  for (const bool isAnswered : {true, false}) {
    for (const int days : {1, 20, -20}) {  // or the clock was wrong
      SCOPED_TRACE(days);
      BuyIn("that day's run");
      if (isAnswered) willing.game->OnPurchaseFailed({.Sku = "festival"}, PurchaseFailureReason::Unknown);
      // The game stops waiting here, as the player would otherwise still be held by the unanswered
      // purchase.
      IAPManager::Instance().OnWaitTimedOut();
      const core::StoppedClock later(core::DateTime::UtcNow().AddDays(days));
      s_run = "today's run";
      EXPECT_EQ(Pays((isAnswered ? "failed " : "silent ") + std::to_string(days)),
                days == 1 || !isAnswered ? "that day's run" : "today's run");
    }
  }
}

TEST_F(WillingStoreTest, WhatWasPutOffComesThoughTheSameWasBoughtSince) {
  using Case = std::pair<std::string, std::string>;
  for (const auto& [putOffAs, paidAs] :
       {Case{"", "A"}, Case{"B", "B"}}) {  // not every store knows it by then
    SCOPED_TRACE(paidAs);
    BuyIn("run 1");
    willing.game->OnPurchaseDeferred({"festival", putOffAs});
    BuyIn("run 2");
    // An order with a number of its own goes to run 2, the purchase still open, and leaves the
    // deferred one alone. The next finds run 1. For the third no promise is left, so it gets run
    // 3, which is on now.
    EXPECT_EQ(Pays("bought since " + paidAs), "run 2");
    s_run = "run 3";
    EXPECT_EQ(Pays(paidAs), "run 1");
    EXPECT_EQ(Pays("on another phone " + paidAs), "run 3");
  }
  // Three payments in each of two cases, and each one brings its pack.
  EXPECT_EQ(Gained(), 6 * 2200);
}

TEST_F(PurchaseTest, AFailureIsReportedWithThePlaceOfItsTap) {
  struct : analytics::ReportListener {
    void OnReport(std::string_view event, const analytics::Parameters& parameters) override {
      if (event != "Shop_Purchase_Fail") return;
      for (const auto& [name, value] : parameters) {
        // The space after each value would show a failure that is reported twice or without its
        // place.
        if (name == "purchase_from") told += value + " ";
      }
    }
    std::string told;
  } reports;
  Answer("declined");
  for (const auto from : {PurchaseFrom::NormalWayToShop, PurchaseFrom::AddLifeBanner}) {
    IAPManager::Instance().BuyIAPItem(ShopManager::Instance().LookUpById(kCoins), from);
    Wait(1);
  }
  EXPECT_EQ(reports.told, "homepage_coins addlife_banner ");
}

TEST_F(PurchaseTest, WhoGoesBackToTheGameMayStillHaveToWaitForSomebodyElse) {
  Answer("deferred 5, paid");
  Buy(kPack);
  // The waiting ends right after the tap, and still the order has to be noted as put off, with
  // another purchase possible meanwhile.
  IAPManager::Instance().OnWaitTimedOut();
  Buy(kCoins), Wait(1);
  EXPECT_TRUE(PaymentData::Instance().IsPutOff(kPack, ""));
  EXPECT_EQ(Gained(), 1000);
  Wait(5);
  EXPECT_EQ(Gained(), 1000 + 2200);
}

TEST_F(PurchaseTest, ANewPlayerOnThisPhoneDoesNotGetTheGoodsAgain) {
  Answer("paid");
  Buy(kCoins), Wait(0.5f);
  const auto book = engine::Files::Read(engine::Files::PersistentFolder() + "/trial_store.json");
  Wait(1);
  // The confirmation was lost, and another player begins.
  storage::StorageManager::Instance().Commit();
  // The player's own data begins again, so what was already delivered must be known from
  // elsewhere.
  user().ResetLocalUserDatas();
  std::string unconfirmed = *book;
  // The copy may be from before the confirmation and say Paid already; then there is nothing to
  // replace.
  if (const size_t at = unconfirmed.find("Confirmed"); at != std::string::npos)
    unconfirmed.replace(at, 9, "Paid");
  engine::Files::Write(engine::Files::PersistentFolder() + "/trial_store.json", unconfirmed);
  StartAnew("paid");
  EXPECT_EQ(Gained(), 0);
  // The order is confirmed though it brings nothing, or the store would offer it at each start.
  EXPECT_TRUE(IsSettled());
}

TEST_F(PurchaseTest, NothingIsSoldThatCanNotBeKept) {
  Answer("paid");
  {
    tests::FullDisk full;
    testing::internal::CaptureStderr();
    Buy(kCoins), Wait(2);
    testing::internal::GetCapturedStderr();
  }
  EXPECT_EQ(Gained(), 0);
  // Not even the store knows of an order: the purchase was stopped before any money could be
  // taken.
  EXPECT_TRUE(store().Book().empty());
  Buy(kCoins), Wait(2);
  EXPECT_EQ(Gained(), 1000) << "and then it is";
}

TEST_F(PurchaseTest, AKindThatNobodyDeliversIsNotSold) {
  Answer("paid");
  // Each of the two wares lacks one thing: this one has a SKU but no kind that delivers, the next
  // has a kind but SKU 9999, which isn't in the store.
  const StoreWaresInfo unknown{{.ID = 1, .Type = EnStoreWaresType::None, .SKUIndex = kCoins}};
  EXPECT_FALSE(IAPManager::Instance().IsSold(unknown));
  const StoreWaresInfo notInStore{{.ID = 1, .Type = EnStoreWaresType::Coin, .SKUIndex = 9999}};
  EXPECT_FALSE(IAPManager::Instance().IsSold(notInStore));
}

// Somebody else has to agree first. Another purchase has the coupon once that has failed, and none when it is paid.
TEST_F(PurchaseTest, ACouponDoublesOnePurchaseThoughItIsPaidLate) {
  const tests::Topics topics{R"({"poster-a0g7tuw6u": {"unpurchase_coupon_switch": true}})"};
  ShopCouponManager& coupons = ShopCouponManager::Instance();
  ShopCouponData& coupon = ShopCouponData::Instance();
  for (const bool fails : {true, false}) {
    coupon.couponState = int(CouponState::Granted);
    coupon.grantTime = core::TimeUtils::GetTotalSecondsFromTargetTime(user().AppTime);
    coupon.expireTime = coupon.grantTime + 3600;
    ASSERT_TRUE(coupons.HasValidCoupon());
    Answer("deferred 5, paid");
    const int before = Gained();
    Buy(kCoins), Wait(1);
    // The coupon is taken at the tap, not at the payment, so a second purchase can't use it while
    // the first is put off.
    EXPECT_FALSE(coupons.HasValidCoupon());
    // Dropping the record stands for the failure and sets the coupon free. The store still pays
    // the order later, which then brings its plain 1000.
    if (fails) PaymentData::Instance().payments.Clear();
    Buy(kMoreCoins), Wait(1);
    EXPECT_EQ(Gained() - before, fails ? 2 * 2700 : 2700);
    Wait(5);
    // With the failure it is 5400 for the second pack and 1000 for the late one; without it 2700
    // and then 2000, since the late order kept its coupon.
    EXPECT_EQ(Gained() - before, fails ? 2 * 2700 + 1000 : 2700 + 2 * 1000);
    EXPECT_FALSE(coupons.HasValidCoupon());
  }
  // The coupon is shared by all tests and would double somebody else's purchase.
  coupon.Clear();
}

}  // namespace
