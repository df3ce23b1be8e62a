#include "config/TableFormat.h"
#include "level/windows/ReportRows.h"
#include "shop/banners/UICtrlExStoreBannerScroller.h"
#include "shop/purchase/PlayGamesRewardManager.h"
#include "shop/purchase/PurchaseKinds.h"
#include "shop/strategy/GiftBagManager.h"
#include "shop/strategy/GiftOrderChooseManger.h"
#include "shop/strategy/PurchasePopManager.h"
#include "shop/wares/ShopManager.h"
#include "ui/core/WindowList.h"

namespace shop {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  using namespace config::GameTable;
  tables.Add("GiftBagUnlockTable", GiftBagUnlockTableAsset);
  tables.Add("PlayGamesRewardTable", PlayGamesRewardTableAsset);
  tables.Add("PurchaseBannerShowTable", PurchaseBannerShowTableAsset);
  tables.Add("PurchasePopTable", PurchasePopTableAsset);
  tables.Add("SalesSKUTable", SalesSKUTableAsset);
  tables.Add("ShopTable", ShopTableAsset);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlExStoreBannerScroller>();
});

// The shop's own wares are what is in them.
const core::Registration<PurchaseKinds> s_kinds([](PurchaseKinds& kinds) {
  using enum EnStoreWaresType;
  for (EnStoreWaresType type : {Normal, Coin, SweetPack}) kinds.Add(type, {});
  kinds.Add(FantasticPack, {.isSoldOnce = true});
  kinds.Add(GiftBag, {.Deliver = &GiftBags::Deliver, .isSoldOnce = true});
  kinds.Add(Limited, {.Deliver = [](const Purchase&) { ShopManager::Instance().UpdateList(); }});
});

const core::Registration<level::ReportRows> s_reports([](level::ReportRows& rows) {
  for (const char* parameter : {"banner_show", "Goods_Name"})
    rows.Add(parameter, &PurchaseBanners::NamesBesideMoves);
  rows.Add("goods_all_price", &PurchaseBanners::PricesBesideMoves);
});

// The wheel's prices stand in no table.
const core::Registration<PriceSteps> s_steps([](PriceSteps& steps) {
  steps.Add(GiftType::TurntableGift, [] { return PriceSteps::Steps{{1, 1.99f}, {2, 4.99f}, {3, 9.99f}}; });
});

}  // namespace shop
