#pragma once
// What is for sale, in the order for this player, and what it costs.
//
//   for (const Ware& ware : ShopManager::Instance().GetWaresLst()) {
//     if (ShopManager::Instance().IsStoreInfo(ware)) ...
//     price->SetString(ShopManager::GetGoodsCurPriceStr(*ware));   // and again on event::RefreshStorePrices
//   }
//
// A tap on a price asks IAPManager.
#include <string>
#include <vector>

#include "core/SingletonBase.h"
#include "shop/Shop.h"
#include "shop/wares/StoreWaresInfo.h"

namespace shop {

struct Purchase;
enum class PurchaseFailureReason;

// For reports: what the shop's page shows beside a ware that is bought there.
struct OfferShown {
  std::string shown = "outShop", others = "outShop";
};

class ShopManager : public core::SingletonBase<ShopManager> {
 public:
  void Init();  // once the player is signed in

  // --- the wares ---
  const std::vector<Ware>& GetWaresLst() const { return m_sorttedWaresLst; }
  Ware LookUpById(int id) const;  // null when there is none
  std::vector<Ware> LookUpByType(EnStoreWaresType type) const;
  bool IsStoreInfo(const Ware& ware) const;           // the shop's page may show it
  void UpdateList();                                  // what can't be bought any more goes
  void UpdateGoodsInfoByType(EnStoreWaresType type);  // by other rows from now on
  void PurchaseGroupChange();

  // --- prices ---
  static std::string GetGoodsCurPriceStr(const StoreWaresInfo& ware);       // "$4.99"
  static std::string GetGoodsOriginalPriceStr(const StoreWaresInfo& ware);  // without its discount: "$9.98"
  // Another price in dollars, in the player's money.
  static std::string GetGoodsOriginalPriceStr(const StoreWaresInfo& ware, float originalPrice);
  static double GetGoodsOriPrice(double price, double discount);

  // --- what suits the player: the price step to show first; 0: all ---
  int GetFoldGoodsRank() const;
  int GetNormalMaxRank() const;
  static std::string GetShopFoldShowType(int displayNum);
  std::string GetShopStatus() const { return m_isFoldOpen ? "fold" : "unfold"; }

  // --- a gift a day ---
  static bool IsFreeGoodsClaimed();
  static void OnFreeGoodsPurchase();
  static void OnFreeGoodsPurchaseEnd();

  void OnShopNetError();  // nothing can be bought without a connection
  void OnBuyGiftBag(int shopId);

  // --- reports ---
  static std::string GetPurchaseFrom(PurchaseFrom way);
  void AddShopOpenEvent(PurchaseFrom way, bool isFoldOpen, int displayNum, const std::string& displayName,
                        int rank);
  // Of a ware that is sold outside of the shop's page; the seconds for which it had been shown.
  void OnAddShopClickGoodsEvent(const StoreWaresInfo& ware, PurchaseFrom way, int standingSeconds);
  void OnShopUnfolded();
  void OnShopClosed() { m_offer = {}; }
  void ReportPurchaseSuccess(const Purchase& purchase);
  void ReportPurchaseFail(const StoreWaresInfo& ware, PurchaseFrom from, PurchaseFailureReason reason);

  // --- the game doesn't call these yet ---
  static int GetLatelyPurchaseNum();  // so many purchases tell the price step to show first
  static bool IsFreeGoodsOpen();      // the gift a day

 private:
  friend class core::SingletonBase<ShopManager>;
  ShopManager();
  void LoadWaresData();
  void SortWaresList();
  void TryRefreshIAPData();

  std::vector<Ware> m_sorttedWaresLst;
  bool m_isFoldOpen = true;  // so the page shows its wares, or did last
  OfferShown m_offer;
};

}  // namespace shop
