#pragma once
// Each run of the golden wheel begins with a free turn; three more are sold at a time. A turn is drawn, stored and paid
// before the wheel moves. The event runs by the timetable, and isn't shown to anybody yet.
#include "events/turntable/TurntableGiftData.h"
#include "shop/offers/OfferPage.h"

namespace events {

struct TurntableSpin {
  int slot = 0;
  int to = 0;                   // in degrees, where the wheel will rest
  bool isLast = false;          // another wheel comes
  rewards::RewardList rewards;  // parked until they are seen
  player::GainFrom gainFrom{};
};

class TurntableGiftManager : public shop::OfferOf<TurntableGiftManager, TurntableGiftData> {
 public:
  static constexpr int SPINS_OF_PURCHASE = 3;
  TurntableGiftManager();
  std::string GetEventTimeIds() const override { return Poster_TurntableGift::GetEventTimeIds(); }
  bool IsOpen() override { return false; }

  std::optional<TurntableSpin> Spin();  // none, and nothing changes, without a turn or a prize
  int RewardOf(int slot) const;         // on this wheel; 0: none
  std::string Percent(int slot) const;

  // --- shop::Offer ---
  std::vector<int> ShopIds() const override { return {Data().GetCurShopId()}; }
  void OnBought(const shop::Purchase& purchase) override;
  Reports ReportNames() const override { return {"GoldenWheel_Show", "GoldenWheel_Close"}; }
  void OnPriceTapped(const shop::StoreWaresInfo& ware, shop::PurchaseFrom from) const override;
  void OnNotBought(const shop::StoreWaresInfo& ware, shop::PurchaseFrom from,
                   shop::PurchaseFailureReason reason) const override;

 private:
  int SpawnSlotIndex() const;
  void OnOpen() override;
  void Report(const char* event, std::vector<std::pair<std::string, std::string>> first = {}) const;
};

}  // namespace events
