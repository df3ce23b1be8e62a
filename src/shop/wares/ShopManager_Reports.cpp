// What is told of the shop and of purchases.
#include <cmath>

#include "analytics/AppsflyerEvent.h"
#include "analytics/FBController.h"
#include "app/AppStateManager.h"
#include "boosters/cards/UICtrlBoostItemPurchase.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "events/chaingift/NewChainGiftManager.h"
#include "experiments/VXEventMgr.h"
#include "level/windows/LevelReport.h"
#include "player/User.h"
#include "shop/coupons/ShopCouponManager.h"
#include "shop/purchase/IAPManager.h"
#include "shop/purchase/PurchaseKinds.h"
#include "shop/strategy/GiftBagManager.h"
#include "shop/wares/ShopManager.h"

namespace shop {

using player::User;
using Said = std::map<std::string_view, std::string>;

// The list names the event's parameters and the map holds values, at times more than the list
// names. The callers here fill neither game_completionrate nor game_attempt_time: away from game
// play the rate is set to "0", and the rest is left to ReportLevel. The map is taken by value, so
// the added entry stays in here.
static void Report(std::string_view event, const std::vector<std::string_view>& parameters, Said said) {
  if (!app::AppStateManager::Instance().IsGamePlayState()) said["game_completionrate"] = std::string("0");
  level::ReportLevel(event, parameters, said);
}

static bool IsShopOffer(const StoreWaresInfo& ware) {
  using enum EnStoreWaresType;
  return ware.Type == Normal || ware.Type == Coin || ware.Type == FantasticPack;
}

// What all reports of a ware tell of it, and more in the same go.
static Said With(const StoreWaresInfo& ware, Said more) {
  const int shown = GiftBagManager::Instance().GetCycleGiftBagsOpenTimes(ware);
  // merge only takes keys that the caller's map doesn't have yet, so the caller's own value wins.
  // The keys are views of literals, which outlive the map; one made from a temporary string would
  // dangle.
  more.merge(Said{{"Goods_Name", ware.Name},
                  {"goods_price", engine::Format("{}", ware.DollarPrice)},
                  {"shop_recommend", std::to_string(ShopManager::Instance().GetFoldGoodsRank())},
                  {"isshop_offer", IsShopOffer(ware) ? "1" : "0"},
                  {"lifetime_appear_times", std::to_string(shown)},
                  {"sku_ID_str", ware.IAPStruct.SKUStr}});
  return more;
}

// Gives the text under which reports know a way into the shop; a way without a case is "none". A
// changed text shows up as a new value in the reports.
std::string ShopManager::GetPurchaseFrom(PurchaseFrom way) {
  using enum PurchaseFrom;
  switch (way) {
    case NormalWayToShop:
      return "homepage_coins";
    case AddFive:
      return "addsteps_click";
    case AddLife:
      return "add_lifes";
    case BeforeAddFive:
      return "extra5moves";
    case Lucky_Draw:
      return "lucky_draw";
    case EscapeResurrect:
      return "escapse_level";
    case IconClick:
      return "icon_click";
    case ShowClick:
      return "show_click";
    case AddstepsBanner:
      return "addsteps_banner";
    case OutPage:
      return "out_page";
    case Addsteps_Coins_Plus:
      return "addsteps_coins_plus";
    case AddLifeBanner:
      return "addlife_banner";
    case BoostItemPurchase: {
      const auto* window = boosters::UICtrlBoostItemPurchase::UICtrl();
      // Without the window there is nobody to ask where the player came from, so a fixed text is
      // told.
      return window ? window->GetESShopFrom() : "ingame_booster_coin";
    }
    case FogExplorationBuyEnergy:
      return "buy_energy_panel";
    case DoubleBoostPurchase:
      return "doubletoken";
    default:
      return "none";
  }
}

void ShopManager::AddShopOpenEvent(PurchaseFrom way, bool isFoldOpen, int displayNum,
                                   const std::string& displayName, int rank) {
  // Set before the report, because GetShopStatus reads it. This and m_offer outlast the call and
  // go into the purchase reports, so the opening has to be told before a purchase on the page. A
  // folded page with displayNum 2 is kept as "elseoffer_shopoffer", an unfolded one as "all".
  m_isFoldOpen = isFoldOpen;
  m_offer = {isFoldOpen ? GetShopFoldShowType(displayNum) : "all", displayName};
  Report("Shop_Open",
         {"shop_from", "Shop_Status", "shop_recommend", "shop_show_offer", "elseoffer", "purchase_from",
          "game_completionrate", "game_attempt_time"},
         {{"shop_from", GetPurchaseFrom(way)},
          {"Shop_Status", GetShopStatus()},
          {"shop_recommend", std::to_string(rank)},
          {"shop_show_offer", m_offer.shown},
          {"elseoffer", displayName},
          {"purchase_from", GetPurchaseFrom(way)}});
}

void ShopManager::OnAddShopClickGoodsEvent(const StoreWaresInfo& ware, PurchaseFrom way,
                                           int standingSeconds) {
  // The ware stands outside of the page, so "outShop" is given outright and neither m_offer nor
  // m_isFoldOpen is read: they may still describe a page.
  Report("Shop_Click_Goods",
         {"Goods_Name", "Shop_Status", "goods_price", "purchase_from", "shop_recommend", "shop_show_offer",
          "elseoffer", "isshop_offer", "lifetime_appear_times", "game_completionrate", "game_attempt_time",
          "standing_time"},
         With(ware, {{"Shop_Status", "outShop"},
                     {"purchase_from", GetPurchaseFrom(way)},
                     {"shop_show_offer", "outShop"},
                     {"elseoffer", "outShop"},
                     {"standing_time", std::to_string(standingSeconds)}}));
  experiments::VXEventMgr::Instance().AddEvent("purchase_click", ware.DollarPrice);
}

void ShopManager::OnShopUnfolded() {
  // A purchase from now on is reported with "unfold" and "all", while m_offer.others keeps the
  // name given at the opening.
  m_isFoldOpen = false;
  m_offer.shown = "all";
}

// What campaigns are judged by. 4.99 is told as "purchase_5".
static void TellWhatWasPaid(const StoreWaresInfo& ware) {
  // Rounded to the nearest whole dollar, so 0.99 gives "purchase_1" and 19.99 "purchase_20". The
  // amounts told below are the ware's dollar price, whatever money the player paid in.
  const std::string byPrice = "purchase_" + std::to_string(std::lround(ware.DollarPrice));
  analytics::AppsflyerEvent::LogEvent_(
      byPrice, {{"af_price", engine::Format("{}", ware.DollarPrice)}, {"af_currency", "USD"}});
  // Both events carry the full price, so adding up their revenues would count a purchase twice.
  for (const std::string& event : {byPrice, std::string("Shop_Purchase_Success")})
    analytics::FBController::Instance().LogRevenue001Event_(event, ware.DollarPrice, "USD");
}

void ShopManager::ReportPurchaseSuccess(const Purchase& purchase) {
  // The purchase must come with its ware; a null pointer can't be reported.
  const StoreWaresInfo& ware = *purchase.ware;
  const int mushrooms = events::NewChainGiftManager::Instance().GetMushroomBalance();
  // One map serves both reports below. After OnShopClosed the offers read "outShop", but the
  // status is still the last one the page had.
  const Said said = With(ware, {{"Shop_Status", GetShopStatus()},
                                {"purchase_from", GetPurchaseFrom(purchase.from)},
                                {"purchase_before_coins", std::to_string(purchase.gemsBefore)},
                                {"result", purchase.isLate ? "timeout" : "normal"},
                                {"shop_show_offer", m_offer.shown},
                                {"elseoffer", m_offer.others},
                                {"transaction_ID", purchase.order},
                                {"raw_data", purchase.receipt},
                                {"tools_number", std::to_string(mushrooms)},
                                {"coupon_use", ShopCouponManager::Instance().GetCouponUseParamForES(ware)}});
  std::vector<std::string_view> all = {"Goods_Name",
                                       "Shop_Status",
                                       "goods_price",
                                       "purchase_from",
                                       "purchase_before_coins",
                                       "result",
                                       "shop_recommend",
                                       "shop_show_offer",
                                       "elseoffer",
                                       "isshop_offer",
                                       "lifetime_appear_times",
                                       "sku_ID_str",
                                       "transaction_ID",
                                       "raw_data",
                                       "game_completionrate",
                                       "game_attempt_time"};
  std::vector<std::string_view> first = {"Goods_Name", "goods_price", "purchase_from", "result",
                                         "lifetime_appear_times"};
  // tools_number is in the map for each purchase, but only a NewChainGift names it, in both lists.
  // coupon_use is named in the full list alone.
  if (ware.Type == EnStoreWaresType::NewChainGift) {
    for (auto* parameters : {&all, &first}) parameters->push_back("tools_number");
  }
  all.push_back("coupon_use");
  Report("Shop_Purchase_Success", all, said);
  TellWhatWasPaid(ware);
  experiments::VXEventMgr::Instance().AddShopPurchaseSuccessEvent(ware, IsShopOffer(ware));
  User& user = User::Instance();
  // What stands above goes out for each purchase, the rest only while the field is still 0. It is
  // set before the report, and any value other than 0 closes this path.
  if (user.FirstShopPurchaseSuccess != 0) return;
  constexpr int kWas = 99;
  user.FirstShopPurchaseSuccess = kWas;
  Report("First_Shop_Purchase_Success", first, said);
}

void ShopManager::ReportPurchaseFail(const StoreWaresInfo& ware, PurchaseFrom from,
                                     PurchaseFailureReason reason) {
  // A failure tells the offers beside the ware, as a success does, but no Shop_Status and no
  // revenue. It leaves FirstShopPurchaseSuccess alone, so a later success can still be the first.
  Report("Shop_Purchase_Fail",
         {"Goods_Name", "goods_price", "purchase_from", "error_code", "shop_recommend", "shop_show_offer",
          "elseoffer", "isshop_offer", "lifetime_appear_times", "sku_ID_str", "game_completionrate",
          "game_attempt_time"},
         With(ware, {{"purchase_from", GetPurchaseFrom(from)},
                     {"error_code", core::NameOf(reason)},
                     {"shop_show_offer", m_offer.shown},
                     {"elseoffer", m_offer.others}}));
}

}  // namespace shop
