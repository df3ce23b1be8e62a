/*
 * Enters the bubble event in the program's lists: its table, windows, manager, home icon,
 * purchases and price steps. Each entry is a constant at namespace scope, so it is constructed
 * without a call from here.
 */
#include "activities/Activities.h"
#include "config/TableFormat.h"
#include "events/bubblegift/BubbleGiftWindows.h"
#include "home/HomeExtras.h"
#include "shop/strategy/GiftOrderChooseManger.h"
#include "ui/core/WindowList.h"

namespace events {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("BubbleGiftRewardTable", config::GameTable::BubbleGiftRewardTableAsset);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlBubbleGift>();
  windows.Add<UICtrlIconBubbleGift>();
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<BubbleGiftMgr>();
});

const core::Registration<home::HomeExtras> s_extras([](home::HomeExtras& extras) {
  extras.Add([](engine::Node& page) { UICtrlIconBubbleGift::OpenChildUI(&page); });
});

const core::Registration<shop::PurchaseKinds> s_kinds([](shop::PurchaseKinds& kinds) {
  kinds.Add(shop::EnStoreWaresType::BubbleGift, shop::OfferKind<BubbleGiftMgr>());
});

const core::Registration<shop::PriceSteps> s_steps([](shop::PriceSteps& steps) {
  // The steps are numbered by the same ID by which priceLevel is looked up. The rows are read when
  // this is called, so the table needn't be filled at registration.
  steps.Add(shop::GiftType::BubbleGift, [] {
    return shop::PriceSteps::Of(config::GameTable::BubbleGiftRewardTableAsset.Rows(),
                                &BubbleGiftRewardTableData::ID, &BubbleGiftRewardTableData::shopID);
  });
});

}  // namespace events
