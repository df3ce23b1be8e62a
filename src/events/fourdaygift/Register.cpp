/*
 * Makes the four-day gift known to the game's lists: its config table, its windows and tab, its
 * manager with the icon, its kind of purchase and its price steps. The functions given here fill
 * those lists when they are run.
 */
#include "activities/Activities.h"
#include "config/TableFormat.h"
#include "events/fourdaygift/FourDayGiftWindows.h"
#include "shop/strategy/GiftOrderChooseManger.h"
#include "ui/core/WindowList.h"

namespace events {

using config::GameTable::FourDayGiftConfigTableAsset;

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("FourDayGiftConfigTable", FourDayGiftConfigTableAsset);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlIconFourDayGift>();
  windows.Add<UICtrlFourDayGift>();
  windows.AddItem<UIItemFourDayGiftTab>();
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<FourDayGiftManager, UICtrlIconFourDayGift>();
});

const core::Registration<shop::PurchaseKinds> s_kinds([](shop::PurchaseKinds& kinds) {
  kinds.Add(shop::EnStoreWaresType::FourDayGift, shop::OfferKind<FourDayGiftManager>());
});

// A tier costs what its last parcel does.
const core::Registration<shop::PriceSteps> s_steps([](shop::PriceSteps& steps) {
  // The inner function reads the rows when it is called, not when it is added.
  steps.Add(shop::GiftType::FourDayGift, [] {
    using Step = std::pair<int, int>;
    std::vector<Step> tiers;
    for (const FourDayGiftConfigTableData& row : FourDayGiftConfigTableAsset.Rows()) {
      // A row without parcels has no back() to read and gives no step. Tier 2 with the parcels 11,
      // 12, 13 and 14 becomes the pair 2 and 14.
      if (!row.ShopIds.empty()) tiers.push_back({row.Tier, row.ShopIds.back()});
    }
    return shop::PriceSteps::Of(tiers, &Step::first, &Step::second);
  });
});

}  // namespace events
