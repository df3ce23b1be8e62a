/*
 * Lays a group's own price table over the usual one. The group and the sign-in may come in either
 * order: OnMistrelCallback and Init each note their part, and the later one loads the table.
 * GetShopTableDataById then chooses row by row between the two.
 */
#include "shop/strategy/PurchasePriceTestManager.h"

#include "assets/AssetManager.h"
#include "config/TableFormat.h"
#include "player/User.h"
#include "shop/strategy/PurchasePosters.h"
#include "shop/wares/ShopManager.h"

namespace shop {

using player::User;

void Poster_PurchasePriceTest::RemoteValueGet() { PurchasePriceTestManager::Instance().OnMistrelCallback(); }

void PurchasePriceTestManager::Init() {
  m_isInitTable = true;
  if (m_loadPurchaseGroup != 0) ReloadShopTable();
}

void PurchasePriceTestManager::OnMistrelCallback() {
  const int group = Poster_PurchasePriceTest::Instance().GetPurchaseGroup();
  if (group == m_loadPurchaseGroup) return;
  m_loadPurchaseGroup = group;
  if (m_isInitTable) ReloadShopTable();
}

void PurchasePriceTestManager::ReloadShopTable() {
  // Emptied first, so that group 0 or a table that can't be loaded leaves the usual prices in
  // force.
  m_shopTableAsset = {};
  const std::string name = "ShopTable" + std::to_string(m_loadPurchaseGroup);
  if (m_loadPurchaseGroup != 0 && assets::AssetManager::IsValidAsset(name)) {
    if (auto bytes = assets::AssetManager::LoadTable(name)) config::LoadTable(m_shopTableAsset, *bytes);
  }
  ShopManager::Instance().PurchaseGroupChange();
}

void PurchasePriceTestManager::PurchasePriceTestOpen(EnStoreWaresType type) {
  if (User::Instance().GetGoodsPurchasePriceTestState(int(type))) return;
  // Noted before the refresh, since IsBeginPurchasePriceTest reads this state when the wares are
  // looked up again.
  User::Instance().UpdateGoodsPurchasePriceTestState(int(type), true);
  ShopManager::Instance().UpdateGoodsInfoByType(type);
}

bool PurchasePriceTestManager::IsBeginPurchasePriceTest(EnStoreWaresType type) const {
  using enum EnStoreWaresType;
  if (m_shopTableAsset.IsEmpty()) return false;
  return type == Normal || type == Coin || type == SavingPotGiftBag || type == FantasticPack ||
         type == SweetPack || type == AddFiveActivity ||
         User::Instance().GetGoodsPurchasePriceTestState(int(type));
}

const ShopTableData* PurchasePriceTestManager::GetShopTableDataById(int id) const {
  const ShopTableData* row = config::GameTable::ShopTableAsset.Lookup(id);
  // The usual row decides: a ware found only in the group's table gives null, and the type that is
  // tested comes from the usual row.
  if (!row || !IsBeginPurchasePriceTest(row->Type)) return row;
  const ShopTableData* tested = m_shopTableAsset.Lookup(id);
  return tested ? tested : row;
}

}  // namespace shop
