// The packs of the week: at prices that suit, and over with the first that is bought.
#include "events/weekpackage/WeekPackageManager.h"
#include "shop/purchase/GoodsPurchaseInfoManager.h"
#include "shop/strategy/GiftBagManager.h"
#include "support/Purchases.h"
#include "support/ReportsOf.h"
#include "support/TimedEvents.h"

namespace {

using namespace events;
using app::ENState;

// Joins the clock of the timed events with the answers of the shop, so one test can both wait for
// the offer and pay for it.
struct WeekPackageTest : tests::TimedEvents, tests::Purchases {
  WeekPackageManager& offer = WeekPackageManager::Instance();
  WeekPackageActivityData& data = WeekPackageActivityData::Instance();

  WeekPackageTest() : TimedEvents({"WeekPackageConfigTable"}) {
    user().MaxLevel = 30;
    user().IsPurchaseGood = true;  // new players have offers of their own first
    user().SetGiftBagBeginTime(int(shop::ENGiftBagType::NewFriendGift_199), user().AppTime);
    Begin();  // on a Tuesday
  }
  // Each round enters a level, tells the offer and returns to the main state, where the wait gives
  // a page time to come up by itself.
  void PlayLevels(int count) {
    for (int i = 0; i < count; ++i) {
      GoTo(ENState::enGamePlay);
      offer.OnLevelBegins();
      GoTo(ENState::enMain);
      TimedEvents::Wait(1.5f);
    }
  }
};

TEST_F(WeekPackageTest, ComesByItselfOnceAndEndsWithAPurchase) {
  Answer("paid");
  PlayLevels(2);
  EXPECT_FALSE(UICtrlWeekPackage::UICtrl());
  // Listens only from here, after the two levels that bring nothing, so the first report is that
  // of the third level.
  const tests::ReportsOf shown("week_package_show");
  PlayLevels(1);
  ASSERT_TRUE(UICtrlWeekPackage::UICtrl());
  EXPECT_EQ(shown.told.at(0).at("page_from"), "popup");
  EXPECT_EQ(offer.ShopIds().size(), 4);

  const int coins = user().Gems;
  Click("PurchaseBtn");  // that of the first pack
  TimedEvents::Wait(2);
  Land();
  EXPECT_GT(user().Gems, coins);
  EXPECT_FALSE(offer.IsOpen());
}

// The payment is answered after 5 seconds: after 2 the page must still be there, after 8 both
// offer and page are gone.
TEST_F(WeekPackageTest, APaymentThatComesLateClosesThePageToo) {
  Answer("deferred 5");
  PlayLevels(3);
  ASSERT_TRUE(UICtrlWeekPackage::UICtrl());
  Click("PurchaseBtn");
  TimedEvents::Wait(2);
  EXPECT_TRUE(UICtrlWeekPackage::UICtrl());
  TimedEvents::Wait(6);
  EXPECT_FALSE(offer.IsOpen());
  EXPECT_FALSE(UICtrlWeekPackage::UICtrl()) << "it could be bought again";
}

TEST_F(WeekPackageTest, WhatIsPaidInALaterRunLeavesThatAsItIs) {
  const std::string before = offer.Run();
  // Another loop number gives another run. A purchase that names the earlier run mustn't end the
  // current one; one that names the current run does.
  data.loopNum = data.loopNum + 1;
  offer.OnBought({.offer = before});
  EXPECT_TRUE(offer.IsOpen());
  offer.OnBought({.offer = offer.Run()});
  EXPECT_FALSE(offer.IsOpen());
}

// Without purchases the level is 1, a payment of 4.99 leads to 3, and one of 100 stops at the
// highest, 6.
TEST_F(WeekPackageTest, IsAStepAboveWhatWasPaidLately) {
  EXPECT_EQ(WeekPackageManager::CalculateEventLevel(), 1);
  const auto pay = [](float dollars) {
    shop::GoodsPurchaseInfoManager::Instance().RecordGoodsPurchaseInfo(101, dollars, "");
  };
  pay(4.99f);
  EXPECT_EQ(WeekPackageManager::CalculateEventLevel(), 3) << "the price must be higher, not the same";
  pay(100);
  EXPECT_EQ(WeekPackageManager::CalculateEventLevel(), 6) << "there is none above";
}

}  // namespace
