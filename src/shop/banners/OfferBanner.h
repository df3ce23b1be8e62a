#pragma once
// A ware beside the place where the player lacks something. Once it is bought, the place hears of it.
//
//   class UICtrlAddFiveGiftBagBreakIceOne : public OfferBannerOf<UICtrlAddFiveGiftBagBreakIceOne> {};
#include "level/windows/end/AddFiveRewards.h"
#include "shop/banners/PurchaseBanners.h"
#include "shop/page/UICtrlWares.h"

namespace shop {

struct UIViewOfferBanner : ui::UIViewBase {
  PARTS(engine::RectTransform, WaresRoot);
  PARTS(level::AddFiveRewardItem, Moves);  // that come with it, where they are what the player lacks
};

class OfferBanner : public ui::Shows<BannerData> {
 public:
  void RegisterEvent() override;
  void OnShow() override;
  bool TakesTaps() const override { return true; }

 private:
  void OnWaresPurchaseOnStore(Ware ware, int gemsBefore);
  void OnLatePurchase(Ware ware, int gemsBefore);
  engine::Ref<UICtrlWaresBase> m_tile;
  double m_shownAt = 0;
};

template <class TCtrl>
using OfferBannerOf = ui::UICtrlBase<TCtrl, UIViewOfferBanner, OfferBanner>;

}  // namespace shop
