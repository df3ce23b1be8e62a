// The pack beside the offer of more moves: at a price that suits, and the place hears that it was bought.
#include "events/addfive/AddFiveGiftBagNewManager.h"
#include "shop/ShopEvents.h"
#include "shop/wares/ShopManager.h"
#include "support/Purchases.h"
#include "support/TimedEvents.h"

namespace {

using namespace events;

struct AddFiveGiftBagTest : tests::TimedEvents, tests::Purchases {
  AddFiveGiftBagTest() : TimedEvents({"AddFiveGiftBagTable", "PurchaseBannerShowTable"}) {
    user().MaxLevel = 25;
    Begin();
    Answer("paid");
  }
};

TEST_F(AddFiveGiftBagTest, ItsPriceFollowsTheDearestPurchase) {
  struct Case {
    float price;
    int rank;
  };
  // The cases stand on both sides of a step: 4.99 still gives rank 1, while 5 gives rank 2. The
  // last case leaves the player at rank 3, and the check after the loop depends on that, as it
  // expects moves_3.
  for (const Case& each : {Case{0, 1}, Case{4.99f, 1}, Case{5, 2}, Case{9.99f, 2}, Case{50, 3}}) {
    user().Purchase_Max_Price = each.price;
    AddFiveGiftBagNewManager::CheckAddFiveActivityRank();
    EXPECT_EQ(user().AddFiveActivityRank, each.rank) << each.price;
  }
  EXPECT_EQ(shop::PurchaseBanners::NamesBesideMoves(), "ice_break|moves_3")
      << "reports tell of the one that is shown";
}

TEST_F(AddFiveGiftBagTest, WhatWasPaidLateIsntSoldAgain) {
  UICtrlAddFiveActivityGiftBagNewConfig::OpenUI({.wareId = AddFiveGiftBagNewManager::ShopId()});
  TimedEvents::Wait(1);
  // The window is already open when the late payment is announced, so it has to change its button
  // while it is shown. Otherwise the player could pay a second time.
  core::EventDispatcher::Notify(shop::event::OnLatePurchase,
                                shop::ShopManager::Instance().LookUpById(AddFiveGiftBagNewManager::ShopId()),
                                0);
  TimedEvents::Wait(1);
  EXPECT_EQ(TextOf("PurchaseBtn"), "Bought");
}

TEST_F(AddFiveGiftBagTest, ThePlaceHearsWhatWasBoughtThere) {
  std::string goods;
  UICtrlAddFiveActivityGiftBagNewConfig::OpenUI({.wareId = AddFiveGiftBagNewManager::ShopId(),
                                                 .bought = [&](const std::string& name) { goods = name; }});
  TimedEvents::Wait(1);
  // The first ware is a different one and must not reach the callback. The check at the top of the
  // second pass proves that, before the pack's own ware is announced and its name arrives.
  for (const int id : {101, AddFiveGiftBagNewManager::ShopId()}) {
    EXPECT_EQ(goods, "");
    core::EventDispatcher::Notify(shop::event::OnWaresPurchaseOnStore,
                                  shop::ShopManager::Instance().LookUpById(id), 0);
  }
  EXPECT_EQ(goods, "moves_1");
}

}  // namespace
