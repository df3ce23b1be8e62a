#pragma once
// A pack beside the offer of more moves, when a level is out of them: coins, boosters, and the moves with it.
#include "activities/BaseTimeActivityManager.h"
#include "config/Table.h"
#include "shop/banners/OfferBanner.h"
#include "shop/purchase/PurchaseKinds.h"

namespace events {

struct AddFiveGiftBagData {
  int ID = 0;
  int Rank = 0;  // the price step
  int ShopTableId = 0;
  int UserType = 0;             // nobody reads it
  bool UsingNewConfig = false;  // false: of the pack before this one
  FIELDS(ID, Rank, ShopTableId, UserType, UsingNewConfig)
};
using AddFiveGiftBagTable = config::Table<AddFiveGiftBagData>;

class AddFiveGiftBagNewManager : public activities::BaseTimeActivityManager,
                                 public core::SingletonBase<AddFiveGiftBagNewManager> {
 public:
  AddFiveGiftBagNewManager();
  std::string GetEventTimeIds() const override { return "33"; }
  static void CheckAddFiveActivityRank();  // moves are offered
  static int ShopId();                     // of the price step that suits the player now; 0: none
  static void OnPriceTapped(const shop::StoreWaresInfo& ware, shop::PurchaseFrom from);
  static void OnBought(const shop::Purchase& purchase);
};

class UICtrlAddFiveActivityGiftBagNewConfig
    : public shop::OfferBannerOf<UICtrlAddFiveActivityGiftBagNewConfig> {};

// A pack for beginners, while it is offered.
class UICtrlAddFiveGiftBagBreakIceOne : public shop::OfferBannerOf<UICtrlAddFiveGiftBagBreakIceOne> {};

}  // namespace events

namespace config::GameTable {
inline events::AddFiveGiftBagTable AddFiveGiftBagTableAsset;
}
