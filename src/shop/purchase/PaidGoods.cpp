/*
 * Keeps a record, ordered by time, of the purchases whose goods are in this progress, and gives
 * again those that only another progress's record holds. Keep shortens the store's number before
 * it enters the list, and HasOrder shortens what it is asked for; merging passes on numbers that
 * are already short.
 */
#include "shop/purchase/PaidGoods.h"

#include <algorithm>

#include "shop/purchase/PurchaseDelivery.h"
#include "shop/purchase/PurchasingBase.h"

namespace shop {

constexpr int kKept = 100;

// A store's number may be as long as a page.
static std::string ShortNumber(const std::string& order) {
  constexpr size_t kDigits = 16;
  // No number stays empty: a hash of it would pass for a real order.
  return order.empty() ? order : HashString(order).substr(0, kDigits);
}

void PaidGoods::Keep(const Payment& payment, int64_t time) { Add(payment, ShortNumber(payment.order), time); }

void PaidGoods::Add(const Payment& payment, const std::string& order, int64_t time) {
  while (payments.Count() >= kKept) payments.RemoveAt(0);
  // Goes in before the first that was paid later: 20 into 10, 20, 30 lands at index 2. The front
  // must stay the oldest, for trimming and for Has.
  const auto later =
      std::ranges::find_if(payments.List(), [=](const auto& each) { return each->paidAt > time; });
  const auto added = std::make_shared<Payment>();
  payments.Insert(int(later - payments.List().begin()), added);
  Payment& kept = *added;
  kept.shopId = payment.shopId;
  kept.from = payment.from;
  kept.offer = payment.offer;
  kept.Promise(payment.Contents());
  kept.order = order;
  kept.paidAt = time;
}

bool PaidGoods::HasOrder(const std::string& order) const {
  const std::string number = ShortNumber(order);
  return !number.empty() &&
         std::ranges::any_of(payments.List(), [&](const auto& each) { return each->order == number; });
}

// Also one that has been forgotten since.
bool PaidGoods::Has(const Payment& payment) const {
  if (payments.Count() >= kKept && payment.paidAt < payments[0].paidAt) return true;
  return std::ranges::any_of(payments.List(), [&](const auto& each) {
    if (!each->order->empty() && !payment.order->empty()) return each->order == payment.order.Get();
    return each->shopId == payment.shopId && each->paidAt == payment.paidAt;
  });
}

void PaidGoods::GiveWhatIsOnlyIn(const std::string& record) {
  struct Record : storage::Record {
    storage::StorageList<Payment> payments{this, "payments", 200};
  } other;
  other.Decode(record, storage::Form::Cloud);
  for (const Payment& payment : other.payments) {
    if (Has(payment)) continue;
    // The number goes in as it stands: shortened twice, HasOrder would no longer find it.
    Add(payment, payment.order, payment.paidAt);
    GiveAgain(payment);
  }
}

}  // namespace shop
