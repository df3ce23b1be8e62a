/*
 * Picks the price step at which an offer is shown. GetGiftOrder checks whether the offer follows
 * spending, gets its steps from PriceSteps and places the highest recent payment among them; days
 * without a purchase then move the choice down. It returns the step's order in the offer's own
 * table, not its place in the list.
 */
#include "shop/strategy/GiftOrderChooseManger.h"

#include <algorithm>

#include "shop/purchase/GoodsPurchaseInfoManager.h"
#include "shop/strategy/PurchasePosters.h"
#include "shop/strategy/PurchasePriceTestManager.h"

namespace shop {

// ---------------------------------------------------------------- the steps

PriceSteps::Steps PriceSteps::Find(GiftType type) {
  static const PriceSteps all = [] {
    PriceSteps steps;
    core::Registration<PriceSteps>::FillAll(steps);
    return steps;
  }();
  for (const auto& [kind, steps] : all.m_steps) {
    // Only the registrations are kept; the steps are built anew at each call, so changed prices
    // show in the next choice.
    if (kind == type) return steps();
  }
  return {};
}

float PriceSteps::PriceOf(int shopId) {
  const ShopTableData* ware = PurchasePriceTestManager::Instance().GetShopTableDataById(shopId);
  return ware ? ware->DollarPrice : 0;
}

void PriceSteps::AddOnce(Steps& steps, PriceStep step) {
  const auto isSame = [&](const PriceStep& each) { return each.order == step.order; };
  // A missing ware has price 0 and drops out; of several rows with the same order the first stays.
  if (step.price > 0 && std::none_of(steps.begin(), steps.end(), isSame)) steps.push_back(step);
}

PriceSteps::Steps PriceSteps::SortedByPrice(Steps steps) {
  std::stable_sort(steps.begin(), steps.end(), [](PriceStep a, PriceStep b) { return a.price < b.price; });
  return steps;
}

// ---------------------------------------------------------------- the choice

static bool FollowsPurchases(GiftType type) {
  const PurchaseSlientSwitchConfig config = Poster_PurchaseSlient::Instance().GetPurchaseSlientSwitch();
  switch (type) {
    case GiftType::BreakIceGift:
      return config.piggybank == 1;
    case GiftType::CoinBonanzaGift:
      return config.coinbonanza == 1;
    case GiftType::WeeklyPackGift:
      return config.weeklypack == 1;
    case GiftType::AddFiveMovesGift:
      return config.add_5moves == 1;
    default:
      return true;
  }
}

int GiftOrderChooseManger::GetGiftOrder(GiftType type, int orderReduceInterval) const {
  constexpr int kNoChoice = -1, kLately = 5;
  if (!FollowsPurchases(type)) return kNoChoice;
  const Poster_PurchaseSlient& poster = Poster_PurchaseSlient::Instance();
  const GoodsPurchaseInfoManager& history = GoodsPurchaseInfoManager::Instance();
  const PriceSteps::Steps steps = PriceSteps::Find(type);
  const float highest = history.GetLastNTimesHighestConsumeMoney(kLately, true);
  if (steps.empty() || highest <= 0) return kNoChoice;
  auto chosen =
      std::find_if(steps.begin(), steps.end(), [=](PriceStep each) { return each.price > highest; });
  // Who has paid as much as the dearest step or more gets the dearest; steps isn't empty here, so
  // there is one to go back to.
  if (chosen == steps.end()) --chosen;

  // After a pause it comes down, but not below the least.
  const int interval = orderReduceInterval > 0 ? orderReduceInterval : poster.GetPurchaseSlientDays();
  const int days = history.GetLastPurchaseIntervalDaysInAppTime();
  if (interval < 1 || days < interval) return chosen->order;
  // Each full interval takes one step, down to the cheapest at most: from 9.99 in 1.99, 4.99,
  // 9.99, a pause of 7 days at an interval of 3 goes down two, to 1.99.
  const auto lowest = chosen - std::min<ptrdiff_t>(chosen - steps.begin(), days / interval);
  const double least = poster.GetPurchaseSlientMinPrice();
  // With a least price of 3 that example comes up again to 4.99. If no step before the chosen one
  // is above the least, the search ends at chosen, which is a valid step too.
  return std::find_if(lowest, chosen, [=](PriceStep each) { return double(each.price) > least; })->order;
}

}  // namespace shop
