#pragma once
// Each payment from the tap on: what the tile had promised, and whether the player has it. An order that comes
// from the store is found here, however late, and is given once: goods and mark reach the disk together.
//
// It belongs to the phone, like the store's orders: another player who begins here must not get them again.
#include "rewards/RewardCheckManager.h"
#include "storage/StorageModule.h"

namespace shop {

struct PaidReward : storage::Record {
  storage::StorageField<int> rewardId{this, "rewardId", 1};
  storage::StorageField<int> rewardNum{this, "rewardNum", 2};
  rewards::RewardList landing;  // as what it was given in this run of the game
};

struct Payment : storage::Record {
  storage::StorageField<std::string> sku{this, "sku", 1};
  storage::StorageField<int> shopId{this, "shopId", 2};
  storage::StorageField<int> from{this, "from", 3};  // PurchaseFrom
  // Which run, step or day of it, in its own words.
  storage::StorageField<std::string> offer{this, "offer", 4};
  storage::StorageList<PaidReward> contents{this, "contents", 5};
  storage::StorageField<int> given{this, "given", 6};          // so many of them the player has already
  storage::StorageField<std::string> order{this, "order", 7};  // the store's; empty until it has told one
  storage::StorageField<bool> isDelivered{this, "isDelivered", 8};
  storage::StorageField<bool> isConfirmed{this, "isConfirmed", 9};
  storage::StorageField<bool> hasCoupon{this, "hasCoupon", 10};
  storage::StorageField<int64_t> failedAt{this, "failedAt", 17};  // by the store's word, which may be wrong
  // While somebody else has to agree first: since when, and when the coupon was given that it will use.
  storage::StorageField<int64_t> putOffAt{this, "putOffAt", 15};
  storage::StorageField<int64_t> heldCoupon{this, "heldCoupon", 11};

  // Moves that come with it, for one try of a level.
  storage::StorageField<int> moves{this, "moves", 12};
  storage::StorageField<int> level{this, "level", 13};
  storage::StorageField<int> tryOfLevel{this, "tryOfLevel", 14};

  storage::StorageField<int64_t> paidAt{this, "paidAt", 16};  // in PaidGoods

  bool IsOpen() const;  // it may be what an order pays whose number nobody knows
  bool IsPaid() const { return !order->empty() && putOffAt == 0; }
  rewards::RewardList Contents() const;  // as promised; or as given, once they are
  void Promise(const rewards::RewardList& rewards);
};

struct PaymentData : storage::StorageModule<PaymentData> {
  static constexpr auto ModuleKey = "PaymentData";
  storage::StorageList<Payment> payments{this, "payments", 0};

  Payment& Begin(const std::string& sku, int shopId);
  void Keep(const std::shared_ptr<Payment>& payment);
  Payment* FindOpen(const std::string& sku) const;  // the last tap on this product, while it may be paid
  // The one that this order pays: by its number, or else that tap.
  Payment* Find(const std::string& sku, const std::string& order) const;
  Payment* FindLast(const std::string& sku) const;  // whatever became of it
  void Drop(Payment& payment) { payments.Remove(payment); }
  void DropTapsBefore(const Payment& paid);                   // on the same product, unless they were put off
  bool IsPutOff(int shopId, const std::string& offer) const;  // and may well be paid soon
  bool HoldsCoupon(int64_t grantTime) const;  // one that was put off will use it; free again when that fails

 private:
  void DropOldest();
};

}  // namespace shop
