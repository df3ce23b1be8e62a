/*
 * Holds the wares for sale as shared pointers to constant data, filled from the shop table by Init
 * and then filtered and sorted for the player. A change puts a new object in the list rather than
 * altering the old one; a price refresh and a change of purchase group also send an event. Other
 * methods read that list or the user's state, to find the price step to show, a price before its
 * discount, or how the daily gift has been claimed.
 */
#include "shop/wares/ShopManager.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "analytics/Report.h"
#include "config/GameTable.h"
#include "config/tables/GlobalConfigTable.h"
#include "core/utils/Texts.h"
#include "engine/base/Format.h"
#include "player/DailyGift.h"
#include "player/User.h"
#include "shop/purchase/IAPManager.h"
#include "shop/ShopEvents.h"
#include "shop/strategy/PurchasePriceTestManager.h"
#include "shop/wares/LocalPrice.h"
#include "ui/popups/UICtrlCommonConfirmTip.h"

namespace shop {

using core::EventDispatcher;
using engine::Format;
using engine::On;
using player::User;

// ---------------------------------------------------------------- the list

ShopManager::ShopManager() {
  EventDispatcher::AddListener(event::OnIAPInitialized, On<&ShopManager::TryRefreshIAPData>(this));
  EventDispatcher::AddListener(player::event::OnIsPurchaseGoodsChange, On<&ShopManager::SortWaresList>(this));
}

void ShopManager::Init() { LoadWaresData(); }

static const ShopTableData* PricedRowOf(int id) {
  return PurchasePriceTestManager::Instance().GetShopTableDataById(id);
}

void ShopManager::LoadWaresData() {
  m_sorttedWaresLst.clear();
  for (const ShopTableData& row : config::GameTable::ShopTableAsset.Rows()) {
    m_sorttedWaresLst.push_back(std::make_shared<const StoreWaresInfo>(*PricedRowOf(row.ID)));
  }
  UpdateList();
  SortWaresList();
}

void ShopManager::UpdateList() {
  // DailyFree wares go whatever the player has bought. Erasing keeps the order, so no new sort is
  // needed; what is gone comes back only when LoadWaresData builds the list anew.
  std::erase_if(m_sorttedWaresLst, [](const Ware& ware) {
    return ware->Type == EnStoreWaresType::DailyFree ||
           (ware->Type == EnStoreWaresType::BreakIceGiftBag && User::Instance().IsBuyBreakIceGiftBag);
  });
}

void ShopManager::SortWaresList() {
  const auto priority = User::Instance().IsPurchaseGood ? &ShopTableData::PurchasePriority
                                                        : &ShopTableData::NotPurchasePriority;
  // Higher priority first: 5, 9, 5 becomes 9, 5, 5, with the two fives in the order they had. On a
  // later sort that is the order of the sort before, not the table's.
  std::stable_sort(m_sorttedWaresLst.begin(), m_sorttedWaresLst.end(),
                   [=](const Ware& a, const Ware& b) { return *a.*priority > *b.*priority; });
}

// Who shows a ware keeps the one from before, with the price that was promised.
void ShopManager::TryRefreshIAPData() {
  for (Ware& ware : m_sorttedWaresLst) {
    auto priced = std::make_shared<StoreWaresInfo>(*ware);
    priced->RefreshIAP();
    ware = std::move(priced);
  }
  // Sent after the whole loop, so that a listener that looks up its ware finds the refreshed one.
  EventDispatcher::Notify(event::RefreshStorePrices);
}

void ShopManager::PurchaseGroupChange() {
  // An empty list, as before Init, isn't built here; the event goes out either way.
  if (!m_sorttedWaresLst.empty()) LoadWaresData();
  EventDispatcher::Notify(event::OnWaresRefreshSuccess);
}

void ShopManager::UpdateGoodsInfoByType(EnStoreWaresType type) {
  for (Ware& ware : m_sorttedWaresLst) {
    const ShopTableData* row = PricedRowOf(ware->ID);
    // The new row may carry other priorities, but the ware keeps its place until the next sort.
    if (row && ware->Type == type) ware = std::make_shared<const StoreWaresInfo>(*row);
  }
}

Ware ShopManager::LookUpById(int id) const {
  const auto ware = std::find_if(m_sorttedWaresLst.begin(), m_sorttedWaresLst.end(),
                                 [=](const Ware& each) { return each->ID == id; });
  return ware == m_sorttedWaresLst.end() ? nullptr : *ware;
}

std::vector<Ware> ShopManager::LookUpByType(EnStoreWaresType type) const {
  std::vector<Ware> wares;
  std::copy_if(m_sorttedWaresLst.begin(), m_sorttedWaresLst.end(), std::back_inserter(wares),
               [=](const Ware& each) { return each->Type == type; });
  return wares;
}

// One that nobody would deliver, or that the phone's store doesn't know, is left out.
bool ShopManager::IsStoreInfo(const Ware& ware) const {
  static const std::set<int> s_posterStoreDatas{101, 102, 103, 104, 105, 106, 8,  9,  10, 11, 12, 13,  25,
                                                27,  28,  16,  17,  18,  19,  20, 21, 22, 23, 24, 197, 198};
  using enum EnStoreWaresType;
  if (!ware) return false;
  const bool isOfShop = ware->Type == DailyFree || ware->Type == DoubleGiftBags || ware->Type == TeamPacks ||
                        ware->Type == SeasonActivitySvip || s_posterStoreDatas.contains(ware->ID);
  // DailyFree passes without asking IAPManager; every other ware also needs IsSold.
  return isOfShop && (ware->Type == DailyFree || IAPManager::Instance().IsSold(*ware));
}

// ---------------------------------------------------------------- prices

static std::string DefaultPrice(const StoreWaresInfo& ware) { return Format("${:.2f}", ware.DollarPrice); }

std::string ShopManager::GetGoodsCurPriceStr(const StoreWaresInfo& ware) {
  const std::string price = IAPManager::Instance().GetIAPPriceInfo(ware.SKUIndex).PriceString;
  return price.empty() ? DefaultPrice(ware) : price;
}

double ShopManager::GetGoodsOriPrice(double price, double discount) {
  // A discount of 100 would divide by zero and a greater one give a negative price, so 0 stands
  // for no original price. Otherwise 4.99 at 50 percent gives 4.99 / 0.5 = 9.98, rounded to cents.
  if (price == 0 || discount <= 0 || discount >= 100) return 0;
  return std::nearbyint(price / (1 - discount / 100) * 100) / 100;
}

static LocalPrice PriceOf(const StoreWaresInfo& ware) {
  return {IAPManager::Instance().GetIAPPriceInfo(ware.SKUIndex), ware.DollarPrice};
}

std::string ShopManager::GetGoodsOriginalPriceStr(const StoreWaresInfo& ware) {
  const LocalPrice local = PriceOf(ware);
  return local.Write(GetGoodsOriPrice(local.Value(), ware.Discount));
}

std::string ShopManager::GetGoodsOriginalPriceStr(const StoreWaresInfo& ware, float originalPrice) {
  const LocalPrice local = PriceOf(ware);
  // The local price against the dollar price serves as exchange rate: 9.98 for a ware of 4.99
  // dollars makes 2, so an original price of 7.99 becomes 15.98. A ware without a dollar price
  // takes the amount as it is.
  const double rate = ware.DollarPrice > 0 ? local.Value() / ware.DollarPrice : 1;
  return local.Write(std::nearbyint(rate * originalPrice * 100) / 100);
}

// ---------------------------------------------------------------- what suits the player

static bool HasPriceStep(const StoreWaresInfo& ware) {
  return ware.Type == EnStoreWaresType::Normal || ware.Type == EnStoreWaresType::SweetPack;
}

// Walks down the list to the first ware cheaper than Purchase_Max_5_Price and goes one rank up,
// but not above the highest rank met so far. With ranks 6, 5, 4 at 99.99, 49.99, 19.99 and a
// maximum of 30, it stops at 4 and returns 5. If none is cheaper, the last rank met is returned,
// or 0 when there was none. The answer thus depends on the order SortWaresList gave.
int ShopManager::GetFoldGoodsRank() const {
  const User& user = User::Instance();
  if (!user.IsPurchaseGood) return 0;
  int rank = 0, highest = 0;
  for (const Ware& ware : m_sorttedWaresLst) {
    if (!HasPriceStep(*ware)) continue;
    rank = ware->GoodsRank;
    highest = std::max(highest, rank);
    if (ware->DollarPrice < user.Purchase_Max_5_Price) return std::min(rank + 1, highest);
  }
  return rank;
}

int ShopManager::GetNormalMaxRank() const {
  int highest = 0;
  for (const Ware& ware : m_sorttedWaresLst) {
    if (HasPriceStep(*ware)) highest = std::max(highest, ware->GoodsRank);
  }
  return highest;
}

int ShopManager::GetLatelyPurchaseNum() {
  using config::GlobalTableID::Shop_Global_Recommend_ObservePurchaseTimes;
  return config::GameTable::GlobalConfigAsset.Param(Shop_Global_Recommend_ObservePurchaseTimes, 5);
}

std::string ShopManager::GetShopFoldShowType(int displayNum) {
  if (displayNum >= 3) return "only_elseoffer";
  return displayNum == 2   ? "elseoffer_shopoffer"
         : displayNum == 1 ? "elseoffer_shopoffer_coins"
                           : "shopoffer_coins";
}

// ---------------------------------------------------------------- a gift a day

bool ShopManager::IsFreeGoodsOpen() {
  constexpr int FREE_GOODS_OPEN_LEVEL = 8;
  // Level 8 itself isn't enough; the gift opens at 9.
  return User::Instance().IsPurchaseMode() && User::Instance().MaxLevel > FREE_GOODS_OPEN_LEVEL;
}

bool ShopManager::IsFreeGoodsClaimed() {
  // The second test holds on any day: while the 1 from OnFreeGoodsPurchaseEnd stands, a new date
  // doesn't make the gift claimable.
  return player::IsTakenToday(User::Instance().FreeGoodsClaimTime) ||
         User::Instance().FreeGoodsCollectionAll == 1;
}

void ShopManager::OnFreeGoodsPurchase() {
  User& user = User::Instance();
  ++user.FreeGoodsDailyCollectionCount;
  ++user.FreeGoodsAccumulateClaimCount;
  // The last claim is read before it is overwritten, since the steps below compare it with today.
  // Claims on Monday, Tuesday, Tuesday and Thursday, from zero, give cumulative days 1, 2, 2, 3,
  // continuous days 1, 2, 2, 1 and serial claims 1, 2, 3, 1.
  const core::DateTime last = user.FreeGoodsClaimTime, today = player::Today();
  user.FreeGoodsClaimTime = today;
  const bool isFirst = last.Ticks() == 0, isNewDay = last.Date() != today;
  if (!isFirst && isNewDay && last.Date().AddDays(1) != today) {
    ++user.FreeGoodsCumulativeCollectionDays;
    user.FreeGoodsSerialClaimCount = 1;
    user.FreeGoodsContinuousCollectionDays = 1;
    return;
  }
  ++user.FreeGoodsSerialClaimCount;
  if (!isNewDay) return;
  ++user.FreeGoodsCumulativeCollectionDays;
  ++user.FreeGoodsContinuousCollectionDays;
}

void ShopManager::OnFreeGoodsPurchaseEnd() { User::Instance().FreeGoodsCollectionAll = 1; }

// ---------------------------------------------------------------- around a purchase

void ShopManager::OnShopNetError() {
  analytics::Report("ConnectionLost_Page_Show", {{"connectionlost_page_from", "purchase"}});
  constexpr int kTitle = 914814, kText = 914815, kOk = 10068;
  ui::UICtrlCommonConfirmTip::OpenUI(
      {.Title = kTitle, .Content = kText, .YesStrId = kOk, .IsHideNoBtn = true});
}

// Four bags are one offer, whichever of them it is.
void ShopManager::OnBuyGiftBag(int shopId) {
  constexpr int kFirst = 193, kLast = 196;
  const bool isOfFour = shopId >= kFirst && shopId <= kLast;
  // Bag 194 counts a purchase for 193 to 196; an id outside of these runs the loop once, for
  // itself. An id without a row in the shop table isn't counted.
  for (int id = isOfFour ? kFirst : shopId; id <= (isOfFour ? kLast : shopId); ++id) {
    if (config::GameTable::ShopTableAsset.Lookup(id)) User::Instance().AddGiftBagBuyTimes(id);
  }
}

}  // namespace shop
