/*
 * Keeps the clock of the limited gift bags. Opening one stamps its begin time and raises its count
 * in the User; CheckGiftBagLeftTime later works out what is left from that stamp, the row's
 * OpenHours and the purchases still allowed, so nothing is written when a bag runs out. GiftBags
 * gives a separate answer: offers register their own test for being on and a callback for a
 * purchase. IsUnlockGiftBag and GetGiftType draw on both.
 */
#include "shop/strategy/GiftBagManager.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "player/User.h"
#include "shop/purchase/PurchaseKinds.h"
#include "shop/strategy/PurchasePriceTestManager.h"

namespace shop {

using core::DateTime;
using core::EventDispatcher;
using engine::On;
using player::User;

static const GiftBagUnlockTableData* RowOf(ENGiftBagType type) {
  return config::GameTable::GiftBagUnlockTableAsset.Lookup(int(type));
}

int GiftBagUnlockTableData::CurInterval() const {
  int interval = std::numeric_limits<int>::min();
  const int day = User::Instance().Day_n;
  for (const Interval& each : IntervalDayFormats) {
    // Min is included, Max isn't: with 0 to 7 and 7 to 14, day 7 takes the second. Where intervals
    // overlap the last match wins; where none fits the smallest int comes back, so test for it
    // before calculating with the result.
    if (day >= each.Min && day < each.Max) interval = each.Value;
  }
  return interval;
}

const GiftBags& GiftBags::All() {
  static const GiftBags all = [] {
    GiftBags bags;
    core::Registration<GiftBags>::FillAll(bags);
    return bags;
  }();
  return all;
}

bool GiftBags::IsOn(ENGiftBagType type) {
  return std::ranges::any_of(All().m_bags, [=](const Bag& bag) { return bag.type == type && bag.isOn(); });
}

void GiftBags::Deliver(const Purchase& purchase) {
  for (const Bag& bag : All().m_bags) {
    // A bag's number is its ware's ID; each registered bag that matches is told, and one without a
    // callback is passed over.
    if (int(bag.type) == purchase.ware->ID && bag.onBought) bag.onBought(purchase);
  }
}

GiftBagManager::GiftBagManager() {
  EventDispatcher::AddListener(player::event::OnNewDay, On<&GiftBagManager::OnNewDay>(this));
  EventDispatcher::AddListener(player::event::OnChannelUpdateData,
                               On<&GiftBagManager::OnDealNewVersionLogin>(this));
}

// ---------------------------------------------------------------- opening

void GiftBagManager::OnSetUnlockGiftInfo(ENGiftBagType type) {
  User& user = User::Instance();
  const int id = int(type);
  const GiftBagUnlockTableData* row = RowOf(type);
  // Without a row the bag can't open; OpenTimes 1 lets it open once. The first begin time isn't
  // set here: OnDealNewVersionLogin does that itself after the call.
  if (!row || (row->OpenTimes != -1 && user.GetGiftBagOpenTimes(id) >= row->OpenTimes)) return;
  user.SetGiftBagBeginTime(id, user.AppTime);
  user.AddGiftBagOpenTimes(id);
  PurchasePriceTestManager::Instance().PurchasePriceTestOpen(EnStoreWaresType::GiftBag);
}

void GiftBagManager::OnSetLimitlessPackInfo(ENGiftBagType type) {
  User& user = User::Instance();
  const int id = int(type);
  if (user.GetGiftBagFirstBeginTime(id).Ticks() == 0) user.SetGiftBagFirstBeginTime(id, user.AppTime);
  user.SetGiftBagBeginTime(id, user.AppTime);
  user.AddGiftBagOpenTimes(id);
}

// Players of an earlier version have had the first bag; the second waits for those who never bought.
void GiftBagManager::OnDealNewVersionLogin() {
  User& user = User::Instance();
  const GiftBagUnlockTableData *first = RowOf(ENGiftBagType::iceBag_299),
                               *second = RowOf(ENGiftBagType::iceBag_099);
  if (!first || user.MaxLevel < first->Level) return;
  const int firstId = int(ENGiftBagType::iceBag_299), secondId = int(ENGiftBagType::iceBag_099);
  // A begin long past marks the first bag as opened and, if its row has an end, run out. It also
  // lets OnNewDay go on, which stops at a begin of zero.
  if (user.GetGiftBagFirstBeginTime(firstId).Ticks() == 0) {
    const DateTime longAgo(2022, 1, 1, 12);
    user.SetGiftBagFirstBeginTime(firstId, longAgo);
    user.SetGiftBagBeginTime(firstId, longAgo);
  }
  if (!second || second->IsPay != 0 || user.IsPurchaseGood || user.GetGiftBagBeginTime(secondId).Ticks() != 0)
    return;
  OnSetUnlockGiftInfo(ENGiftBagType::iceBag_099);
  user.SetGiftBagFirstBeginTime(secondId, user.AppTime);
}

// ---------------------------------------------------------------- open or not

bool GiftBagManager::IsHasBuyTimes(int shopId) const {
  const ShopTableData* ware = PurchasePriceTestManager::Instance().GetShopTableDataById(shopId);
  return ware && (ware->CountOfBuy == -1 || User::Instance().GetGiftBagBuyTimes(shopId) < ware->CountOfBuy);
}

double GiftBagManager::CheckGiftBagLeftTime(ENGiftBagType type) const {
  const User& user = User::Instance();
  const GiftBagUnlockTableData* row = RowOf(type);
  const DateTime begin = user.GetGiftBagBeginTime(int(type));
  // Zero ticks mean it never opened. A missing or sold-out ware closes the bag however much time
  // is left.
  if (!row || begin.Ticks() == 0 || !IsHasBuyTimes(int(type))) return 0;
  if (row->OpenHours == -1) return std::numeric_limits<double>::infinity();
  constexpr double kHour = 3600;
  // Opened 23 hours ago with OpenHours 24 gives 3600. The fraction is cut off, so within its last
  // second a bag is already at 0 and counts as closed.
  return std::max(0.0, std::trunc((begin.AddSeconds(row->OpenHours * kHour) - user.AppTime).TotalSeconds()));
}

bool GiftBagManager::CheckIsUnlock(ENGiftBagType type) const { return CheckGiftBagLeftTime(type) > 0; }

int GiftBagManager::GetCycleGiftBagsOpenTimes(const StoreWaresInfo& ware) const {
  const auto timesOf = [](ENGiftBagType bag) { return User::Instance().GetGiftBagOpenTimes(int(bag)); };
  switch (ware.Type) {
    case EnStoreWaresType::ActivityGiftBag:
      return timesOf(ENGiftBagType::activityGiftBag);
    case EnStoreWaresType::GiftBag:
      return timesOf(ENGiftBagType(ware.ID));
    case EnStoreWaresType::EverlastingTreasure:
      return timesOf(ENGiftBagType::everlastingTreasure);
    case EnStoreWaresType::DoubleGiftBags:
      return timesOf(ENGiftBagType::doubleGiftBags);
    default:
      return 0;
  }
}

bool GiftBagManager::IsUnlockGiftBag(int shopId) const {
  const auto type = ENGiftBagType(shopId);
  return type == ENGiftBagType::addFiveBag ? CheckIsUnlock(type) : GiftBags::IsOn(type);
}

ENGiftBagType GiftBagManager::GetGiftType() const {
  for (ENGiftBagType type : {ENGiftBagType::NewFriendGift_199, ENGiftBagType::NewFriendGift_099}) {
    if (GiftBags::IsOn(type)) return type;
  }
  // iceBag_299 is also the answer when none of these bags is open, so it doesn't prove that one
  // is.
  return CheckIsUnlock(ENGiftBagType::iceBag_099) ? ENGiftBagType::iceBag_099 : ENGiftBagType::iceBag_299;
}

// ---------------------------------------------------------------- another day

void GiftBagManager::OnNewDay() {
  User& user = User::Instance();
  user.CurDayFailTimes = 0;
  const DateTime begin = user.GetGiftBagBeginTime(int(ENGiftBagType::iceBag_299));
  if (!RowOf(ENGiftBagType::iceBag_299) || begin.Ticks() == 0) return;
  // It has no row yet.
  if (user.GetGiftBagBeginTime(int(ENGiftBagType::addFiveBag)).Ticks() == 0) {
    OnSetUnlockGiftInfo(ENGiftBagType::addFiveBag);
  }
  // The first Monday after the day of the begin: Wednesday (3) gives 5 days, Monday (1) gives 7,
  // Sunday (0) gives 1.
  const int toMonday = begin.DayOfWeek() == 0 ? 1 : 8 - begin.DayOfWeek();
  if (user.AppTime.Get() >= begin.Date().AddDays(toMonday)) user.IconCycleGiftBagCycleSwitch = true;
}

}  // namespace shop
