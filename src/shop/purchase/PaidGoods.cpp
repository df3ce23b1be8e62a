#include "shop/purchase/PaidGoods.h"

#include <algorithm>

#include "shop/purchase/PurchaseDelivery.h"

namespace shop {

constexpr int kKept = 100;

void PaidGoods::Keep(const Payment& payment, int64_t time) {
  while (payments.Count() >= kKept) payments.RemoveAt(0);
  Payment& kept = payments.Add();
  kept.shopId = payment.shopId;
  kept.from = payment.from;
  kept.offer = payment.offer;
  kept.Promise(payment.Contents());
  kept.paidAt = time;
}

// Also one that has been forgotten since.
bool PaidGoods::Has(const Payment& payment) const {
  if (payments.Count() >= kKept && payment.paidAt < payments[0].paidAt) return true;
  return std::ranges::any_of(payments.List(), [&](const auto& each) {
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
    Keep(payment, payment.paidAt);
    GiveAgain(payment);
  }
}

}  // namespace shop
