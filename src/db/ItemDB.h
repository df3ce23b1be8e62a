#pragma once
// The items in the player's backpack. Those that the game gives or takes are written at once.
#include "db/Rows.h"
#include "db/Tables.h"

namespace db {

// How long an item may be used: until it is spent, as often as one likes before its deadline, until it is
// spent before its deadline, or in one level.
enum LimitCondition { enUnknown = -1, enNormal, enUnlimited, enLimited, enLvOnly };

class ItemDB : public PrefsDB {
 public:
  ItemDB();
  ~ItemDB() override;

  const std::vector<SqlItemTableData>& BackpackItemList() const { return m_items.All(); }
  const SqlItemTableData* FindItem(int itemId) const { return m_items.Find(itemId); }
  void SetItem(const SqlItemTableData& item);  // a new one, or in place of the one with its id

  // What the tables say of a booster.
  struct BoostProduct {
    int ID = 0, ItemType = 0, LimitCondition = 0, UnlockLevel = 0, MaxCount = 0, RewardNumber = 0;
  };
  // Once the tables are there: takes over the items of earlier versions, adds kinds that are new, unlocks
  // what the player has reached, and takes away what has run out. True when anything changed.
  bool CheckIsSave(const std::vector<BoostProduct>& products, int maxLevel, bool isTimeCertain);
  static bool IsInEffectiveTime(int deadlineTime);
  void ResetData() override;

 private:
  void MoveOldItems(const std::vector<BoostProduct>& products);
  Pref<int> m_isMoved{this, "isUpdatedItemsToSqlite"};
  Rows<SqlItemTableData> m_items{this};
};

}  // namespace db
