#pragma once
// Two packs of energy for the land, a small and a large one, at prices that suit the player. Each is sold once in a run.
// Their page comes by itself once, when the player has looked for energy and left without any.
#include "exploration/FogExplorationActivityManager.h"
#include "shop/offers/OfferPage.h"

namespace exploration {

struct FogExplorationEnergyGiftBagConfigTableData {
  static constexpr char separator = '|';
  int Tier = 0;
  std::vector<int> ShopIds;
  FIELDS(Tier, ShopIds)
};
using FogExplorationEnergyGiftBagConfigTable =
    config::Table<FogExplorationEnergyGiftBagConfigTableData,
                  &FogExplorationEnergyGiftBagConfigTableData::Tier>;

class FogExplorationEnergyGiftBagManager : public shop::OfferOf<FogExplorationEnergyGiftBagManager> {
 public:
  FogExplorationEnergyGiftBagManager();
  std::string GetEventTimeIds() const override;
  bool IsOpen() override;
  bool CheckIconActive() override { return IsOpen(); }
  void TryAutoPop();

  std::vector<int> ShopIds() const override;  // 0 for one that is sold
  std::string Run() const override { return std::to_string(Data().ActivityLoopNum); }
  void OnBought(const shop::Purchase& purchase) override;
  Reports ReportNames() const override { return {"EnergyPack_Page_Show", ""}; }
  void OnPriceTapped(const shop::StoreWaresInfo& ware, shop::PurchaseFrom from) const override;
  void OnNotBought(const shop::StoreWaresInfo& ware, shop::PurchaseFrom from,
                   shop::PurchaseFailureReason reason) const override;
  static int CalcRecommendTier(float spent);  // the first that costs more than that

 private:
  static FogEnergyGiftBagData& Data() { return FogExplorationActivityData::Instance().EnergyGiftBagData; }
  void OnOpen() override;
  bool IsAllWon() const override { return Data().LeftPurchased && Data().RightPurchased; }
};

class UICtrlFogExplorationEnergyGiftBag
    : public shop::OfferPageOf<UICtrlFogExplorationEnergyGiftBag, FogExplorationEnergyGiftBagManager> {
  shop::PurchaseFrom BoughtFrom() const override { return shop::PurchaseFrom::IconClick; }
};

}  // namespace exploration

namespace config::GameTable {
inline exploration::FogExplorationEnergyGiftBagConfigTable FogExplorationEnergyGiftBagConfigTableAsset;
}
