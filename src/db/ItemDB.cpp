#include "db/ItemDB.h"

#include <algorithm>

#include "core/time/TimeUtils.h"
#include "db/DBManager.h"

namespace db {

ItemDB::ItemDB() = default;
ItemDB::~ItemDB() = default;

void ItemDB::SetItem(const SqlItemTableData& item) {
  m_items.Edit(item.itemId) = item;
  DBManager::Instance().Replace(item);
}

void ItemDB::DeleteAllItems() {
  m_items.Clear();
  DBManager::Instance().DeleteAll<SqlItemTableData>();
}

bool ItemDB::IsInEffectiveTime(int deadlineTime) {
  return deadlineTime >= 1 && core::TimeUtils::GetTotalSecondsFromAppTime() < deadlineTime;
}

bool ItemDB::CheckIsSave(const std::vector<BoostProduct>& products, int maxLevel) {
  const std::vector<SqlItemTableData> before = m_items.All();
  for (const BoostProduct& product : products) {
    bool isKnown = std::any_of(before.begin(), before.end(), [&](const SqlItemTableData& item) {
      return item.itemType == product.ItemType && item.limitCondition == product.LimitCondition;
    });
    if (isKnown) continue;
    m_items.Edit(product.ID) = {.itemId = product.ID,
                                .itemType = product.ItemType,
                                .limitCondition = product.LimitCondition,
                                .isLocked = product.UnlockLevel >= maxLevel,
                                .maxCount = product.MaxCount};
  }
  for (SqlItemTableData& item : m_items.All()) {
    auto product = std::find_if(products.begin(), products.end(),
                                [&](const BoostProduct& p) { return p.ID == item.itemId; });
    if (product != products.end() && item.isLocked && product->UnlockLevel < maxLevel) {
      item.isLocked = false;
      item.count += product->RewardNumber;
    }
    bool isOver = item.limitCondition == LevelOnly ||
                  ((item.limitCondition == Unlimited || item.limitCondition == Limited) &&
                   !IsInEffectiveTime(item.deadlineTime));
    if (isOver) item.count = 0;
  }
  auto same = [](const SqlItemTableData& a, const SqlItemTableData& b) {
    return a.itemId == b.itemId && a.count == b.count && a.isLocked == b.isLocked;
  };
  if (std::equal(before.begin(), before.end(), m_items.All().begin(), m_items.All().end(), same))
    return false;
  DBManager::Instance().ReplaceAll(m_items.All());
  return true;
}

}  // namespace db
