#pragma once
// What was paid belongs to the player on all of his phones. Where he has played on two that didn't know of each other,
// one progress takes the place of the other, with its coins and items. What had been bought in the other one is given
// again in this one.
//
//   const std::string left = ...;                // the other one's record of purchases
//   PaidGoods::Instance().GiveWhatIsOnlyIn(left);
#include "shop/purchase/PaymentData.h"

namespace shop {

struct PaidGoods : storage::StorageModule<PaidGoods> {
  static constexpr auto ModuleKey = "PaidGoods";
  static constexpr auto Cloud = storage::UserDataType::goodspurchaseinfo;
  // Whose goods are in this progress, oldest first.
  storage::StorageList<Payment> payments{this, "payments", 200};

  void Keep(const Payment& payment, int64_t time);  // with the time by which the history has it
  bool HasOrder(const std::string& order) const;    // the store's number, or what it is told by
  void GiveWhatIsOnlyIn(const std::string& record);

 private:
  void Add(const Payment& payment, const std::string& order, int64_t time);
  bool Has(const Payment& payment) const;
};

}  // namespace shop
