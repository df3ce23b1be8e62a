#include "db/GoodsPurchaseInfoDB.h"

#include "core/time/TimeUtils.h"
#include "db/DBManager.h"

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
  DBManager::Instance().DeleteAll<SqlGoodsPurchaseInfo>();
}

void GoodsPurchaseInfoDB::AddGoodsPurchaseInfo(const SqlGoodsPurchaseInfo& info) {
  m_purchases.All().push_back(info);
  DBManager::Instance().Replace(info);
}

}  // namespace db
