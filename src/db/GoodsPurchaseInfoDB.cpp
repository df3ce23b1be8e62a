#include "db/GoodsPurchaseInfoDB.h"

#include "core/time/TimeUtils.h"

namespace db {

GoodsPurchaseInfoDB::GoodsPurchaseInfoDB() = default;
GoodsPurchaseInfoDB::~GoodsPurchaseInfoDB() = default;

void GoodsPurchaseInfoDB::OnLoaded() {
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
  m_purchases.All().push_back(info);
  m_purchases.StoreNow();
}

}  // namespace db
