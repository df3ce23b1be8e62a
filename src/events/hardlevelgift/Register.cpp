/*
 * Joins the hard level gift to the rest of the game by handing each list a function that adds the
 * gift's table, page, activity, purchase kind or price steps.
 */
#include "activities/Activities.h"
#include "config/TableFormat.h"
#include "events/hardlevelgift/HardLevelGiftManager.h"
#include "shop/strategy/GiftOrderChooseManger.h"
#include "ui/core/WindowList.h"

namespace events {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("HardLevelGiftTable", config::GameTable::HardLevelGiftTableAsset);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlHardLevelGift>();
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<HardLevelGiftManager>();
});

const core::Registration<shop::PurchaseKinds> s_kinds([](shop::PurchaseKinds& kinds) {
  kinds.Add(shop::EnStoreWaresType::HardLevelGift, shop::OfferKind<HardLevelGiftManager>());
});

const core::Registration<shop::PriceSteps> s_steps([](shop::PriceSteps& steps) {
  // The rows are read inside the inner function, so the steps follow what the table holds when
  // they are asked for, not when they are registered.
  steps.Add(shop::GiftType::HardLevelGift, [] {
    return shop::PriceSteps::Of(config::GameTable::HardLevelGiftTableAsset.Rows(),
                                &HardLevelGiftTableData::rank, &HardLevelGiftTableData::shopid);
  });
});

}  // namespace events
