/*
 * Keeps the purchase history sorted by time and free of duplicates. Loading and adding both go
 * through PutIn, whose binary search relies on that order.
 */
#include "db/GoodsPurchaseInfoDB.h"

#include <algorithm>

#include "core/time/TimeUtils.h"

namespace db {

GoodsPurchaseInfoDB::GoodsPurchaseInfoDB() = default;
GoodsPurchaseInfoDB::~GoodsPurchaseInfoDB() = default;

// False: it is there already.
static bool PutIn(std::vector<SqlGoodsPurchaseInfo>& history, const SqlGoodsPurchaseInfo& info) {
  // The same goods at the same time count as one purchase; other goods of that time go behind
  // those already there. With times 10, 20, 20 a new 20 lands at index 3.
  const auto atThatTime =
      std::ranges::equal_range(history, info.GoodsPurchaseTime, {}, &SqlGoodsPurchaseInfo::GoodsPurchaseTime);
  if (std::ranges::count(atThatTime, info.GoodsId, &SqlGoodsPurchaseInfo::GoodsId) > 0) return false;
  history.insert(atThatTime.end(), info);
  return true;
}

// They were stored as they came, and by earlier versions more than once.
void GoodsPurchaseInfoDB::OnLoaded() {
  // The list is emptied first and built up again, because PutIn needs a sorted one.
  for (const SqlGoodsPurchaseInfo& each : std::exchange(m_purchases.All(), {}))
    PutIn(m_purchases.All(), each);
  if (Purchase_DoubleGiftBags_LastUpgradeTime == 0) {
    Purchase_DoubleGiftBags_LastUpgradeTime = core::TimeUtils::GetTotalSecondsFromAppTime();
  }
}

void GoodsPurchaseInfoDB::ResetData() {
  ResetAllBut({});
  Purchase_DoubleGiftBags_LastUpgradeTime = core::TimeUtils::GetTotalSecondsFromAppTime();
  m_purchases.Clear();
  m_purchases.StoreNow();
}

void GoodsPurchaseInfoDB::AddGoodsPurchaseInfo(const SqlGoodsPurchaseInfo& info) {
  if (PutIn(m_purchases.All(), info)) m_purchases.StoreNow();
}

}  // namespace db
