#include <algorithm>

#include "activities/Activities.h"
#include "activities/festivals/FestivalSkinManager.h"
#include "config/TableFormat.h"
#include "events/doublegiftbags/DoubleGiftBagsManager.h"
#include "shop/page/StoreWares.h"
#include "shop/strategy/GiftOrderChooseManger.h"
#include "ui/core/WindowList.h"

namespace events {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("DoubleGiftBagsTable", config::GameTable::DoubleGiftBagsTableAsset);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlDoubleGiftBags>();
  windows.Add<UICtrlIconDoubleGiftBags>();
  windows.Add<UICtrlWaresDoubleGiftBags>();
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<DoubleGiftBagsManager, UICtrlIconDoubleGiftBags>();
});

const core::Registration<shop::PurchaseKinds> s_kinds([](shop::PurchaseKinds& kinds) {
  kinds.Add(shop::EnStoreWaresType::DoubleGiftBags, shop::OfferKind<DoubleGiftBagsManager>());
});

const core::Registration<shop::StoreWares> s_wares([](shop::StoreWares& wares) {
  wares.AddTile<UICtrlWaresDoubleGiftBags>(shop::EnStoreWaresDisplayStyle::enDoubleGiftBags);
  wares.Add(shop::EnStoreWaresType::DoubleGiftBags, [](const shop::StoreWaresInfo& ware) {
    DoubleGiftBagsManager& bags = DoubleGiftBagsManager::Instance();
    return bags.IsOpen() && std::ranges::count(bags.ShopIds(), ware.ID) > 0 && !bags.IsSoldOut(ware.ID);
  });
});

const core::Registration<activities::FestivalSkinFeatures> s_skins(
    [](activities::FestivalSkinFeatures& features) {
      features.Add({activities::FestivalSkinFeatureId::DoubleGift,
                    std::string(DoubleGiftBagsManager::DEFAULT_SKIN), "hotfix_doublegiftbags_"});
    });

const core::Registration<shop::PriceSteps> s_steps([](shop::PriceSteps& steps) {
  steps.Add(shop::GiftType::WeeklyPackGift, [] {
    return shop::PriceSteps::Of(config::GameTable::DoubleGiftBagsTableAsset.Rows(),
                                &DoubleGiftBagsTableData::Rank, &DoubleGiftBagsTableData::Plus_ShopID);
  });
});

}  // namespace events
