/*
 * Keeps the list of payments and tells which of them an order of the store belongs to. A new one
 * enters through Begin or Keep, which first makes room and then appends, so later taps stand
 * further back. Find goes by the order's number, or else takes the last open tap on the product.
 */
#include "shop/purchase/PaymentData.h"

#include <algorithm>

#include "core/time/TimeUtils.h"
#include "storage/StorageManager.h"

namespace shop {

static const bool s_isPhones = storage::StorageManager::KeepForPhone(PaymentData::ModuleKey);

constexpr int64_t kDay = 24 * 60 * 60;

// The clock may have been set back since.
static bool IsLessAgo(int64_t time, int64_t than) {
  return std::abs(core::TimeUtils::GetTotalSecondsFromAppTime() - time) < than;
}

// What isn't confirmed for so long is paid back: a later order comes from a tap on another phone.
bool Payment::IsOpen() const { return order->empty() && (failedAt == 0 || IsLessAgo(failedAt, 3 * kDay)); }

rewards::RewardList Payment::Contents() const {
  rewards::RewardList rewards;
  for (const PaidReward& each : contents) {
    // What it landed as replaces the promised pair; the two are never returned together.
    if (each.landing.empty()) rewards.push_back({each.rewardId, each.rewardNum});
    std::ranges::copy(each.landing, std::back_inserter(rewards));
  }
  return rewards;
}

// The old contents go first and the new entries have no landing, so Contents then returns just
// these rewards.
void Payment::Promise(const rewards::RewardList& rewards) {
  contents.Clear();
  for (const rewards::RewardData& each : rewards) {
    PaidReward& promised = contents.Add();
    promised.rewardId = each.rewardId;
    promised.rewardNum = each.rewardNum;
  }
}

Payment& PaymentData::Begin(const std::string& sku, int shopId) {
  const auto payment = std::make_shared<Payment>();
  payment->sku = sku;
  payment->shopId = shopId;
  Keep(payment);
  return *payment;
}

void PaymentData::Keep(const std::shared_ptr<Payment>& payment) {
  DropOldest();
  payments.Add(payment);
}

// What a store might still send again stays.
void PaymentData::DropOldest() {
  // Numbered orders without a confirmation are stepped over, so 200 of them let the list grow past
  // 200. After a removal i stays, since the next payment has moved there.
  constexpr int kKept = 200;
  for (int i = 0; payments.Count() >= kKept && i < payments.Count();) {
    const Payment& payment = payments[i];
    // Not what Payment::IsOpen means: that needs an empty number, this needs one.
    const bool isOpen = !payment.order->empty() && !payment.isConfirmed;
    isOpen ? void(++i) : payments.RemoveAt(i);
  }
}

Payment* PaymentData::FindOpen(const std::string& sku) const {
  Payment* open = nullptr;
  for (Payment& payment : payments) {
    if (payment.IsOpen() && payment.sku == sku) open = &payment;
  }
  return open;
}

Payment* PaymentData::Find(const std::string& sku, const std::string& order) const {
  for (Payment& payment : payments) {
    // Unanswered taps have an empty number too, so an empty one must not match here.
    if (!order.empty() && payment.order == order) return &payment;
  }
  return FindOpen(sku);
}

Payment* PaymentData::FindLast(const std::string& sku) const {
  Payment* last = nullptr;
  for (Payment& payment : payments) {
    if (payment.sku == sku) last = &payment;
  }
  return last;
}

void PaymentData::DropTapsBefore(const Payment& paid) {
  // The address of paid ends the loop, so it must be an element of this list, not a copy.
  for (int i = 0; &payments[i] != &paid;) {
    const Payment& tap = payments[i];
    const bool isInVain = tap.order->empty() && tap.putOffAt == 0 && tap.sku == paid.sku;
    isInVain ? payments.RemoveAt(i) : void(++i);
  }
}

bool PaymentData::IsPutOff(int shopId, const std::string& offer) const {
  for (const Payment& payment : payments) {
    const bool isIt = payment.shopId == shopId && payment.offer == offer;
    // Put off 23 hours ago still counts, 25 hours ago no longer does.
    if (isIt && payment.putOffAt > 0 && IsLessAgo(payment.putOffAt, kDay)) return true;
  }
  return false;
}

bool PaymentData::HoldsCoupon(int64_t grantTime) const {
  for (const Payment& payment : payments) {
    if (payment.hasCoupon && !payment.isDelivered && payment.heldCoupon == grantTime) return true;
  }
  return false;
}

}  // namespace shop
