#pragma once
// The player's items: one row for each kind and for how long it may be used.
//
//   BackpackManager& backpack = BackpackManager::Instance();
//   int hammers = backpack.GetBackpackItemCount(BoostProductId::HammerMallet);
//   backpack.SpendDBBackpackItem(BoostProductId::HammerMallet, 1);
//
// Rewards are given through the RewardManager, which leaves to the backpack what belongs here. Main thread.
#include <vector>

#include "core/EventDispatcher.h"
#include "core/SingletonBase.h"
#include "db/Tables.h"
#include "rewards/RewardData.h"

namespace rewards {

using BackpackItem = db::SqlItemTableData;

class BackpackManager : public core::SingletonBase<BackpackManager> {
 public:
  void Init();  // once the player is signed in

  // --- the catalogue, as this player sees it ---
  static const BoostProductTableData* GetBoostProduct(int id);  // null when there is none
  static int GetTransitionBoostID(int realId);  // what is given instead while it is locked; -1: no such item
  static bool IsUnLimitGameBeforBoost(ItemType type, db::LimitCondition limitCondition);
  using Products = std::vector<const BoostProductTableData*>;
  const Products& PreBoostList() const { return m_preBoostList; }  // chosen before a level
  // The booster that opens at this level; null when none does. Check...: and the player doesn't have it yet.
  const BoostProductTableData* GetBoostProductByUnlockLevel(int unlockLevel, boosters::ActionSpace) const;
  const BoostProductTableData* CheckUnlockBoost(int openLevel, boosters::ActionSpace) const;
  bool IsUnlockGameBeforBoostByLevel() const;
  bool IsUnlockGameBeforBoostByBuy() const;    // got for a while before its level
  bool CheckUnlockBackPackItem(int id) const;  // there and locked

  // --- what the player has ---
  const BackpackItem* GetDBBackpackItemById(int id) const;  // null when there is none
  int GetBackpackItemCount(int id) const;
  const BackpackItem* GetByItemTypeAndLimitCondition(ItemType type, db::LimitCondition limitCondition) const;
  const BackpackItem* GetDisplayDBBackpackItem(ItemType type) const;  // of several rows, the one used first
  int GetBoosterUnlimitedTime(ItemType type) const;                   // seconds; 0 when it can't be used so
  static bool IsInEffectiveTime(int deadlineTime, int count);
  bool HasRunOut(int id) const;  // it had a deadline, and that has passed
  bool UsedBooster() const;      // in the level that is open

  // --- changes ---
  void AddNewBackpackItem(const RewardParam& param, bool isForceUnlock = false);
  void UnlockAndAddItem(int id, int count, const std::string& fromWay);
  void SpendDBBackpackItem(int itemId, int spendCount);
  void SettlementSelectedBoosts();     // those chosen for the level that ends
  void UpdateUseInGameBackpackItem();  // nothing is left to do: what is spent in a level is written at once
  void SpendSpecialDBBackpackItem(const BackpackItem& item);  // its time has run out
  void UpdateAllUnlimitedTimeBooster(double seconds);         // the app time moves by so many
  void ClearAll();                                            // the player begins anew

  ItemType FreeItemType = ItemType::none;  // costs nothing on the level at which it opens

  // --- the game doesn't call these yet ---
  const BoostProductTableData* GetCoinProduct(int count) const;      // whose picture shows so many coins
  const Products& InerBoostList() const { return m_inerBoostList; }  // used in a level

 private:
  void AddToRow(const BoostProductTableData& product, int count, bool isForceUnlock);
  void Store(const BackpackItem& item);

  Products m_preBoostList, m_inerBoostList;
  std::vector<int> m_needUpdateBackpackItem;  // spent in this level, not yet written down
  int m_spendItemLevel = -1;
};

namespace event {
inline constexpr core::Event<ItemType> UpdateBoostItem{"UpdateBoostItem"};  // the player has more or fewer
}

}  // namespace rewards
