#pragma once
// The tiles of the shop's page. What is in a ware, how it is called and what it costs is the same for all of them:
// a new layout is a class line and a template, which leaves out what it doesn't show.
//
//   class UICtrlWaresNormalTwo : public UICtrlWaresOf<UICtrlWaresNormalTwo> {};
//
// Who sells something of his own adds its tile for a DisplayStyle, and says when it is to be seen: StoreWares.h.
#include "rewards/ui/GUIItemNum.h"
#include "shop/Shop.h"
#include "shop/wares/StoreWaresInfo.h"
#include "ui/core/UICtrlBaseClock.h"
#include "ui/widgets/UIDimGroup.h"

namespace shop {

struct WaresShown {
  Ware info = std::make_shared<const StoreWaresInfo>();
  PurchaseFrom from = PurchaseFrom::NormalWayToShop;
  std::function<bool(const StoreWaresInfo&)> isOnSale = {};   // still; without it, as long as it is shown
  std::function<void(const StoreWaresInfo&)> clickCall = {};  // before the store is asked
};

struct UIViewWares : ui::UIViewBase {
  UIViewWares() { MayLackParts(); }
  PARTS(engine::RectTransform, Board_rect);  // as large as the tile is to be
  IMAGES(Board_img);                         // its ground, by the price step
  BUTTONS(PurchaseBtn);
  TEXTS(Btn_txt_simple);  // the price
  IMAGES(Content_img);
  TEXTS(CoinContent_txt_simple, BoardName_txt_simple);
  IMAGES(LeftCorner_img);  // "Popular", "Best value"
  TEXTS(LeftCornerRed_txt_simple, LeftCornerPurple_txt_simple);
  NODES(RightCorner_obj);  // by how much it is cheaper
  TEXTS(RightCorner_txt_simple);
  TEXTS(OriginPrice_txt);                     // than this
  PARTS(engine::RectTransform, RewardRoots);  // all that comes with the coins
  NODES(CouponTag);                           // a coupon doubles it
  NODES(Bought_obj);                          // in place of the price
  PARTS(ui::UIDimGroup, Goods);               // dull then
};

class UICtrlWaresBase : public ui::Shows<WaresShown, ui::UICtrlBaseClock> {
 public:
  static constexpr int POPULAR_TXT = 20427, BEST_VALUE_TXT = 20428;
  static constexpr std::string_view OPEN_CLIP_NAME = "ui_anim_storewarestemplate_open";

  void RegisterEvent() override;
  void OnShow() override;
  bool TakesTaps() const override { return true; }
  const Ware& Info() const { return m_data.info; }
  engine::Vec2 BoardSize() const;
  void PlayOpenAni() { PlayRootAnimation(OPEN_CLIP_NAME); }
  void ShowSold();

 protected:
  void ShowWhetherBought(bool isBought);  // of what is sold once
  UIViewWares& Parts() const { return static_cast<UIViewWares&>(*View()); }

 private:
  void OnClickPurchaseBtn();
  void OnRefreshStorePrices();
  void RefreshCornerMark();
  void RefreshDiscount();
  void RefreshContents();
  void ApplyCouponSkin(bool isDoubled);
};

template <class TCtrl>
class UICtrlWaresOf : public ui::UICtrlBase<TCtrl, UIViewWares, UICtrlWaresBase> {};

class UICtrlWaresCoin : public UICtrlWaresOf<UICtrlWaresCoin> {};
class UICtrlWaresNormalOne : public UICtrlWaresOf<UICtrlWaresNormalOne> {};
class UICtrlWaresNormalTwo : public UICtrlWaresOf<UICtrlWaresNormalTwo> {};
class UICtrlWaresNormalThree : public UICtrlWaresOf<UICtrlWaresNormalThree> {};
class UICtrlWaresFantasticPackTwo : public UICtrlWaresOf<UICtrlWaresFantasticPackTwo> {};
class UICtrlWaresOfferSmall : public UICtrlWaresOf<UICtrlWaresOfferSmall> {};
class UICtrlWaresOfferLarge : public UICtrlWaresOf<UICtrlWaresOfferLarge> {};
class UICtrlWaresOfferPrice : public UICtrlWaresOf<UICtrlWaresOfferPrice> {};  // its page shows what is in it

}  // namespace shop
