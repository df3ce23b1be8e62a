/*
 * Enters the gift in the lists of tables, windows, activities, ware kinds and price steps, through
 * static registrations that each hand a callback to their list. One manager serves both the normal
 * and the hundredth-level gift.
 */
#include "activities/Activities.h"
#include "config/TableFormat.h"
#include "events/oneplusn/OnePlusNGiftWindows.h"
#include "ui/core/WindowList.h"

namespace events {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("OnePlusNGiftTable", config::GameTable::OnePlusNGiftTableAsset);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlOnePlusNGift>();
  windows.Add<UICtrlOnePlusNHundredGift>();
  windows.Add<UICtrlSaveDialogGift>();
  windows.AddItem<UIItemOnePlusNGiftReward>();
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<OnePlusNGiftManger>();
});

const core::Registration<shop::PurchaseKinds> s_kinds([](shop::PurchaseKinds& kinds) {
  kinds.Add(shop::EnStoreWaresType::OnePlusN, shop::OfferKind<OnePlusNGiftManger>());
});

const core::Registration<shop::PriceSteps> s_steps([](shop::PriceSteps& steps) {
  using enum OnePlusNGiftActivityType;
  // Steps is wrapped in a function, so adding it doesn't compute the steps yet. The two entries
  // differ only in the type they ask for.
  steps.Add(shop::GiftType::OnePlusN, [] { return OnePlusNGiftManger::Steps(Normal); });
  steps.Add(shop::GiftType::OnePlusNHundred, [] { return OnePlusNGiftManger::Steps(Hundred); });
});

}  // namespace events
