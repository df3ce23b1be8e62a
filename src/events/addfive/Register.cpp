/*
 * Hooks the add-moves pack into the game's lists through static registrations: its table, windows,
 * activity, banners, purchase handlers and price steps. The banners and steps are given functions
 * rather than values, so whether a banner is on, and what it sells, is worked out when such a
 * function is called. The banners here share one position, AddFiveActivity.
 */
#include "activities/Activities.h"
#include "config/TableFormat.h"
#include "events/addfive/AddFiveGiftBagNewManager.h"
#include "shop/strategy/GiftOrderChooseManger.h"
#include "ui/core/WindowList.h"

namespace events {

using config::GameTable::AddFiveGiftBagTableAsset;

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("AddFiveGiftBagTable", AddFiveGiftBagTableAsset);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlAddFiveActivityGiftBagNewConfig>();
  windows.Add<UICtrlAddFiveGiftBagBreakIceOne>();
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<AddFiveGiftBagNewManager>();
});

// The bag type is a template argument, so the condition can use it without a capture, and one
// window serves several bags.
template <shop::ENGiftBagType type>
static void AddForBeginners(shop::PurchaseBanners& banners) {
  banners.Add<UICtrlAddFiveGiftBagBreakIceOne>(type, shop::PurchasePositionType::AddFiveActivity,
                                               [] { return shop::GiftBags::IsOn(type); });
}

const core::Registration<shop::PurchaseBanners> s_banners([](shop::PurchaseBanners& banners) {
  using enum shop::ENGiftBagType;
  AddForBeginners<iceBag_299>(banners);
  AddForBeginners<iceBag_099>(banners);
  AddForBeginners<NewFriendGift_199>(banners);
  AddForBeginners<NewFriendGift_099>(banners);
  // ShopId() works out the price step anew on each call, so the ware follows what the player has
  // bought since; 0 means that no row fits.
  banners.Add<UICtrlAddFiveActivityGiftBagNewConfig>(
      addFiveBagNew, shop::PurchasePositionType::AddFiveActivity,
      [] { return AddFiveGiftBagNewManager::Instance().IsOpen(); }, &AddFiveGiftBagNewManager::ShopId);
});

const core::Registration<shop::PurchaseKinds> s_kinds([](shop::PurchaseKinds& kinds) {
  kinds.Add(shop::EnStoreWaresType::AddFiveActivity, {.Deliver = &AddFiveGiftBagNewManager::OnBought,
                                                      .Tapped = &AddFiveGiftBagNewManager::OnPriceTapped});
});

const core::Registration<shop::PriceSteps> s_steps([](shop::PriceSteps& steps) {
  // The rows are read when the lambda runs, not when it is added, so the table may be filled after
  // this registration.
  steps.Add(shop::GiftType::AddFiveMovesGift, [] {
    return shop::PriceSteps::Of(AddFiveGiftBagTableAsset.Rows(), &AddFiveGiftBagData::Rank,
                                &AddFiveGiftBagData::ShopTableId);
  });
});

}  // namespace events
