/*
 * Keeps the backpack in step with the booster tables and takes over the binary file of earlier
 * versions. CheckIsSave works in a fixed order: old items, then kinds still lacking, then
 * unlocking and running out, and a write only if the result differs from the copy made at the
 * start. Old items come first, as an empty row added before them would make MoveOldItems skip the
 * old one with that id.
 */
#include "db/ItemDB.h"

#include <algorithm>
#include <optional>

#include "config/BinaryHelper.h"
#include "core/time/TimeUtils.h"
#include "engine/base/Guard.h"
#include "engine/files/Files.h"
#include "storage/StorageManager.h"

namespace db {
namespace {

using Products = std::vector<ItemDB::BoostProduct>;

const ItemDB::BoostProduct* Find(const Products& products, int id) {
  auto at = std::find_if(products.begin(), products.end(), [&](const auto& p) { return p.ID == id; });
  return at == products.end() ? nullptr : &*at;
}

bool HasDeadline(int limitCondition) { return limitCondition == enUnlimited || limitCondition == enLimited; }

// One item of backpackItems.bin, in which earlier versions kept the backpack. `isKept` tells whether the game
// still has such an item.
SqlItemTableData ReadOldItem(config::BinaryHelper& in, const Products& products, bool& isKept) {
  constexpr int kFirstIdWithKind = 19;  // older records don't say what they are
  const int version = in.ReadInt();
  SqlItemTableData item{.itemId = in.ReadInt()};
  const ItemDB::BoostProduct* product = Find(products, item.itemId);
  // A record that isn't kept is still read to its end, since the next one starts right behind it.
  isKept = product && (version > 2 || item.itemId < kFirstIdWithKind);
  auto readKind = [&] { item.itemType = in.ReadInt(), item.limitCondition = in.ReadInt(); };
  // The kind stands behind the id from version 3 on and behind maxCount in version 2; before that
  // there is none, so the product supplies it.
  if (version > 2) {
    readKind();
  } else if (product) {
    item.itemType = product->ItemType, item.limitCondition = product->LimitCondition;
  }
  item.count = in.ReadInt();
  item.receivedTime = in.ReadLong();
  item.triggeredTime = in.ReadLong();
  item.isLocked = in.ReadBool();
  item.maxCount = in.ReadInt();
  if (version == 2) readKind();
  if (version > 1 && item.limitCondition >= enUnlimited && item.limitCondition <= enLvOnly) {
    // Read for enLvOnly too, to get past it, though only the two kinds with a deadline keep it.
    int deadline = in.ReadInt();
    if (HasDeadline(item.limitCondition)) item.deadlineTime = deadline;
  }
  return item;
}

}  // namespace

ItemDB::ItemDB() = default;
ItemDB::~ItemDB() = default;

void ItemDB::SetItem(const SqlItemTableData& item) {
  m_items.Edit(item.itemId) = item;
  m_items.StoreNow();
}

void ItemDB::ResetData() {
  m_items.Clear();
  m_isMoved = 1;  // what an earlier version left was the last player's
}

bool ItemDB::IsInEffectiveTime(int deadlineTime) {
  // A deadline of 0 or less counts as run out. With 1000, second 999 is still in time and 1000
  // isn't.
  return deadlineTime >= 1 && core::TimeUtils::GetTotalSecondsFromAppTime() < deadlineTime;
}

void ItemDB::MoveOldItems(const Products& products) {
  if (m_isMoved != 0 || !m_items.IsLoaded()) return;
  const std::string path = engine::Files::PersistentFolder() + "/backpackItems.bin";
  std::optional<std::string> bytes;
  // After a failed read the mark stays 0, so a later call tries again.
  if (!engine::Guarded("reading an old backpack", [&] { bytes = engine::Files::Read(path); })) return;
  bool isWhole = false;  // of a damaged file, what comes before the damage
  if (bytes) {
    isWhole = engine::Guarded("reading the backpack of an earlier version", [&] {
      config::BinaryHelper in(*bytes);
      for (int left = in.ReadInt(); left > 0; --left) {
        bool isKept = false;
        SqlItemTableData item = ReadOldItem(in, products, isKept);
        // A row that is there wins over the file, and the first of two records with one id wins
        // over the second.
        if (isKept && !FindItem(item.itemId)) m_items.Edit(item.itemId) = item;
      }
    });
  }
  m_isMoved = 1;
  // The file goes only when the rows are committed and it was read to its end. A damaged one stays
  // on the disk, but the mark keeps it from being read again.
  if (storage::StorageManager::Instance().Commit() && isWhole) engine::Files::Delete(path);
}

bool ItemDB::CheckIsSave(const Products& products, int maxLevel, bool isTimeCertain) {
  const std::vector<SqlItemTableData> before = m_items.All();
  MoveOldItems(products);
  for (const BoostProduct& product : products) {
    bool isKnown = std::any_of(m_items.All().begin(), m_items.All().end(), [&](const auto& item) {
      return item.itemType == product.ItemType && item.limitCondition == product.LimitCondition;
    });
    if (isKnown) continue;
    m_items.Edit(product.ID) = {.itemId = product.ID,
                                .itemType = product.ItemType,
                                .limitCondition = product.LimitCondition,
                                .isLocked = product.UnlockLevel >= maxLevel,
                                .maxCount = product.MaxCount};
  }
  // The phone's date may be ahead: what only seems to have run out is out of use, and comes back with the true time.
  for (SqlItemTableData& item : m_items.All()) {
    const BoostProduct* product = Find(products, item.itemId);
    // With UnlockLevel 10 an item is locked at maxLevel 10 and opens at 11. The lock goes along
    // with it, so the reward is added once.
    if (product && item.isLocked && product->UnlockLevel < maxLevel) {
      item.isLocked = false;
      item.count += product->RewardNumber;
    }
    bool isOver = item.limitCondition == enLvOnly || (isTimeCertain && HasDeadline(item.limitCondition) &&
                                                      !IsInEffectiveTime(item.deadlineTime));
    if (isOver) item.count = 0;
  }
  auto same = [](const SqlItemTableData& a, const SqlItemTableData& b) {
    return a.itemId == b.itemId && a.count == b.count && a.isLocked == b.isLocked;
  };
  // A different number of rows counts as a change as well, as when a kind was added.
  if (std::equal(before.begin(), before.end(), m_items.All().begin(), m_items.All().end(), same))
    return false;
  m_items.StoreNow();
  return true;
}

}  // namespace db
