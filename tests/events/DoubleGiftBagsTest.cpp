// The two bags of the week: each is sold once, and with the second the offer is over.
#include "events/doublegiftbags/DoubleGiftBagsManager.h"

#include "shop/page/StoreWares.h"
#include "shop/strategy/PurchasePopManager.h"
#include "shop/wares/ShopManager.h"
#include "support/Purchases.h"
#include "support/TimedEvents.h"
#include "ui/core/GUIManager.h"
#include "ui/widgets/UIDimGroup.h"

namespace {

using namespace events;

// Begin comes before Answer, and by itself it already shows the page once; the tests that count
// showings start from that one.
struct DoubleGiftBagsTest : tests::TimedEvents, tests::Purchases {
  DoubleGiftBagsManager& bags = DoubleGiftBagsManager::Instance();
  DoubleGiftBagsTest() : TimedEvents({"DoubleGiftBagsTable"}) {
    user().MaxLevel = 30;
    Begin();
    Answer("paid");
  }
  void Buy(int id) { Purchases::Buy(id), TimedEvents::Wait(1); }
  void GoToOtherPhone() {
    TakeOtherPhone();
    // Has to be set before Begin, which is when a greeting would come and stand before the bags.
    user().SeasonActivityIsWaitPassLevelForNextLoop = true;  // or it greets him first
    Begin();
    TimedEvents::Wait(1);
  }
};

TEST_F(DoubleGiftBagsTest, EachIsSoldOnceARun) {
  const std::vector<int> both = bags.ShopIds();
  ASSERT_EQ(both.size(), 2);
  // A purchase that names another run must not mark the bag as sold. The same bag is bought
  // further down and has to be still on sale for that.
  bags.OnBought({.ware = shop::ShopManager::Instance().LookUpById(both[0]), .offer = "an earlier run"});
  EXPECT_FALSE(bags.IsSoldOut(both[0]));
  Buy(both[1]);
  EXPECT_TRUE(bags.IsSoldOut(both[1]));
  EXPECT_TRUE(bags.IsOpen());
  Buy(both[0]);
  EXPECT_FALSE(bags.IsOpen());
}

TEST_F(DoubleGiftBagsTest, WhatWasSoldLeavesNoPrizeInGrey) {
  Buy(bags.ShopIds()[0]);
  bags.OpenPageOnTap();
  TimedEvents::Wait(1);
  Click("CloseBtn");
  TimedEvents::Wait(1);
  // Closed windows give their prizes back to this pool. One that was dimmed as sold and kept that
  // colour would turn up grey wherever it is used next.
  const engine::Node* idle = engine::Scene::Find("resuipools/Idle");
  ASSERT_TRUE(idle);
  for (const auto* image : idle->AllInChildren<engine::Image>(true))
    EXPECT_NE(*image->color, ui::UIDimGroup::DEFAULT_DIM_COLOR) << image->GetNode().Name();
}

TEST_F(DoubleGiftBagsTest, OneThatWasSoldIsSoldOnTheNextPhone) {
  const std::vector<int> both = bags.ShopIds();
  Buy(both[1]);
  // What was sold has to travel with the player's record, for each bag by itself: the second stays
  // sold, the first can still be bought.
  ChangePhone();
  EXPECT_EQ(bags.ShopIds(), both);
  EXPECT_TRUE(bags.IsSoldOut(both[1]));
  EXPECT_FALSE(bags.IsSoldOut(both[0]));
}

TEST_F(DoubleGiftBagsTest, ComeTwiceADayOnWhicheverPhone) {
  int shown = 0;
  for (int phone = 0; phone < 4; ++phone) {
    // Looks first and changes the phone after it, so four phones are looked at. Two showings in
    // all mean that the day's count has gone along from phone to phone.
    shown += UICtrlDoubleGiftBags::UICtrl() != nullptr;
    GoToOtherPhone();
  }
  EXPECT_EQ(shown, 2);
}

TEST_F(DoubleGiftBagsTest, OnceOneIsSoldTheyComeByATapOnly) {
  Click("CloseBtn");
  Buy(bags.ShopIds()[0]);
  // The second showing of the day would still be due here, so it is the sold bag that keeps the
  // page away.
  GoToOtherPhone();
  EXPECT_FALSE(UICtrlDoubleGiftBags::UICtrl());
  bags.OpenPageOnTap();
  TimedEvents::Wait(1);
  EXPECT_TRUE(UICtrlDoubleGiftBags::UICtrl());
}

TEST_F(DoubleGiftBagsTest, ThatComeByThemselvesCountAmongTheOffersOfADay) {
  constexpr int kKind = int(shop::PurchasePopEnum::FestivalPack);
  // The showing at Begin has been counted. The one by a tap leaves the number at 1.
  EXPECT_EQ(user().GetPurchasePopDailyTimes(kKind), 1);
  Click("CloseBtn");
  bags.OpenPageOnTap();
  TimedEvents::Wait(1);
  EXPECT_TRUE(IsShown("CloseBtn"));
  EXPECT_EQ(user().GetPurchasePopDailyTimes(kKind), 1);
}

// The shop's page shows them too, and knows nothing of runs.
TEST_F(DoubleGiftBagsTest, OneThatTheShopSellsIsSoldHere) {
  const std::vector<int> both = bags.ShopIds();
  // The ware is opened with its info alone and names no run. The purchase must still count for the
  // current one, unlike the one of an earlier run.
  shop::StoreWares::Open(ui::GUIManager::Instance().CanvasOf(ui::ENGUILayer::Top),
                         {.info = shop::ShopManager::Instance().LookUpById(both[0])});
  TimedEvents::Wait(0.5f);
  Click("PurchaseBtn");
  TimedEvents::Wait(1);
  EXPECT_TRUE(bags.IsSoldOut(both[0]));
}

TEST_F(DoubleGiftBagsTest, WearWhatAFestivalBringsAtItsWeekends) {
  tests::LoadTables({"FestivalSkinTable"});
  const auto skinOn = [&](int month, int day) {
    user().AppTime = core::DateTime(2026, month, day, 12);
    return bags.FestivalSkin();
  };
  // It takes both a festival and a weekend: the 27th of October is a Tuesday, and the 14th of
  // November is a Saturday without a festival.
  EXPECT_EQ(skinOn(10, 24), "lanterns");  // a Saturday
  EXPECT_EQ(skinOn(10, 27), "");
  EXPECT_EQ(skinOn(11, 14), "");
}

TEST_F(DoubleGiftBagsTest, DressUpFromFridayToMondayMorning) {
  // The edges are 8 o'clock on Friday, which belongs to the weekend, and 8 o'clock on Monday,
  // which no longer does.
  const auto isWeekend = [&](int day, int hour) {
    user().AppTime = core::DateTime(2026, 3, day, hour);
    return bags.IsWeekend();
  };
  EXPECT_FALSE(isWeekend(13, 7));  // a Friday
  EXPECT_TRUE(isWeekend(13, 8));
  EXPECT_TRUE(isWeekend(15, 12));
  EXPECT_TRUE(isWeekend(16, 7));
  EXPECT_FALSE(isWeekend(16, 8));
}

}  // namespace
