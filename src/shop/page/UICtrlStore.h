#pragma once
// The shop's page. Its wares pop in one after another; a player who came because coins are missing, and has bought
// before, first sees the few that suit him, and a button for the rest. After a purchase it closes by itself, and
// whoever opened it goes on.
#include "shop/page/StoreWares.h"
#include "shop/page/UICtrlWaresTemplate.h"
#include "shop/ShopEvents.h"
#include "ui/widgets/lists/GUIScrollRect.h"

namespace shop {

class UICtrlShopCouponBanner;

struct UIStoreData {
  PurchaseFrom Ways = PurchaseFrom::NormalWayToShop;
  bool isFoldOpen = false;
  std::shared_ptr<std::string> boughtBag = {};  // tells whoever opened it which gift bag was bought
};

struct UIViewStore : ui::UIViewBase {
  CLOSE_BUTTONS(CloseBtn_obj);
  PARTS(ui::GUIScrollRect, ScrollRect);
  PARTS(engine::RectTransform, ScrollRect_rect);
  NODES(TemplateFather_rect);    // holds the tiles
  NODES(ADTagPlace, ADTag_obj);  // "No more adverts"
  NODES(ExtendPlace);            // of the button for the rest
  BUTTONS(ExtendBtn);
};

class UICtrlStore : public ui::UICtrlBase<UICtrlStore, UIViewStore, ui::Shows<UIStoreData>> {
 public:
  void RegisterEvent() override;
  void OnShow() override;
  void OnEnd() override;
  void Tick() override;
  std::string_view OpenClip() const override { return {}; }

 private:
  void MakeTiles();
  void ShowTiles(bool popIn = true);
  static void ShowOpening(engine::Node& node);
  void PopIn(float& delay, std::function<void()> show);
  void PlaceCouponBanner();
  void OnClickOpenMoreStore();
  void WaresClickCall(const StoreWaresInfo& info);
  void OnCouponChanged();
  void OnWaresPurchased(Ware ware, int gemsBefore);
  void OnGiftBagPurchased(bool isSuccess, Ware bag, int gemsBefore, PurchaseFailureReason);
  void OnLatePurchase(Ware ware, int gemsBefore);
  void OnWaresRefreshed();

  std::vector<Ware> m_listed;
  std::vector<engine::Ref<UICtrlWaresTemplate>> m_tiles;  // one for each, in their order
  engine::Ref<UICtrlShopCouponBanner> m_couponBanner;
  OtherOffers m_others;
  int m_normalGiftBagRank = 0;  // the price step that suits the player
  bool m_isFold = false;
  bool m_hasCoupon = false;    // as the tiles were made
  bool m_popsIn = true;        // what is shown now
  bool m_areTilesOld = false;  // until the page is in front again
};

namespace event {
inline constexpr Event<> ShopOpen{"ShopOpen"};    // the page is there
inline constexpr Event<> ShopClose{"ShopClose"};  // and gone; nobody listens
}  // namespace event

}  // namespace shop
