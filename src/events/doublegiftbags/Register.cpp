#include "activities/Activities.h"
#include "config/TableFormat.h"
#include "events/doublegiftbags/DoubleGiftBagsManager.h"
#include "shop/strategy/GiftOrderChooseManger.h"
#include "ui/core/WindowList.h"

namespace events {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("DoubleGiftBagsTable", config::GameTable::DoubleGiftBagsTableAsset);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlDoubleGiftBags>();
  windows.Add<UICtrlIconDoubleGiftBags>();
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<DoubleGiftBagsManager, UICtrlIconDoubleGiftBags>();
});

const core::Registration<shop::PurchaseKinds> s_kinds([](shop::PurchaseKinds& kinds) {
  kinds.Add(shop::EnStoreWaresType::DoubleGiftBags, shop::OfferKind<DoubleGiftBagsManager>());
});

const core::Registration<shop::PriceSteps> s_steps([](shop::PriceSteps& steps) {
  steps.Add(shop::GiftType::WeeklyPackGift, [] {
    return shop::PriceSteps::Of(config::GameTable::DoubleGiftBagsTableAsset.Rows(),
                                &DoubleGiftBagsTableData::Rank, &DoubleGiftBagsTableData::Plus_ShopID);
  });
});

}  // namespace events
