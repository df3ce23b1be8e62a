#pragma once
// Tries other prices on a group of players: its wares come from a table of their own, "ShopTable3" for the third
// group. What that leaves out stays as it is for all.
//
//   const ShopTableData* ware = PurchasePriceTestManager::Instance().GetShopTableDataById(101);
#include "core/SingletonBase.h"
#include "shop/wares/ShopTable.h"

namespace shop {

class PurchasePriceTestManager : public core::SingletonBase<PurchasePriceTestManager> {
 public:
  void Init();                                              // once the player is signed in
  void OnMistrelCallback();                                 // the server has named the group
  const ShopTableData* GetShopTableDataById(int id) const;  // null when nobody has such a ware
  // An offer opens: from now on this player sees its wares at the prices of the group.
  void PurchasePriceTestOpen(EnStoreWaresType type);
  bool IsBeginPurchasePriceTest(EnStoreWaresType type) const;

 private:
  friend class core::SingletonBase<PurchasePriceTestManager>;
  PurchasePriceTestManager() = default;
  void ReloadShopTable();
  int m_loadPurchaseGroup = 0;  // 0: none
  bool m_isInitTable = false;
  ShopTable m_shopTableAsset;
};

}  // namespace shop
