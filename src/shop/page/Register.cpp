/*
 * Fills two registries through static objects: the window classes of the shop's page, and the
 * tables from which StoreWares lists and draws wares. The second block ties a ware's type to an
 * optional condition, and a display style to a tile class; StoreWares::Listed and StoreWares::Open
 * read these tables later.
 */
#include "player/User.h"
#include "shop/page/StoreWares.h"
#include "shop/page/UICtrlStore.h"
#include "shop/page/UICtrlWaresDailyFree.h"
#include "ui/core/WindowList.h"

namespace shop {

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlStore>();
  windows.Add<UICtrlWaresCoin>();
  windows.Add<UICtrlWaresDailyFree>();
  windows.Add<UICtrlWaresFantasticPackTwo>();
  windows.Add<UICtrlWaresNormalOne>();
  windows.Add<UICtrlWaresNormalThree>();
  windows.Add<UICtrlWaresNormalTwo>();
  windows.Add<UICtrlWaresOfferLarge>();
  windows.Add<UICtrlWaresOfferPrice>();
  windows.Add<UICtrlWaresOfferSmall>();
  windows.Add<UICtrlWaresTemplate>();
});

// One pack is for who has never bought; another takes its place after that.
const core::Registration<StoreWares> s_wares([](StoreWares& wares) {
  using enum EnStoreWaresType;
  using Style = EnStoreWaresDisplayStyle;
  wares.Add(Coin);
  wares.Add(Limited);
  wares.Add(Normal);
  // Asked anew at every StoreWares::Listed, so the two packs change places at the next listing
  // after IsPurchaseGood changes. The two conditions have to stay opposites, or the page could
  // list both packs or neither.
  wares.Add(FantasticPack, [](const StoreWaresInfo&) { return !player::User::Instance().IsPurchaseGood; });
  wares.Add(SweetPack, [](const StoreWaresInfo&) -> bool { return player::User::Instance().IsPurchaseGood; });
  wares.AddTile<UICtrlWaresCoin>(Style::enCoin);
  wares.AddTile<UICtrlWaresNormalOne>(Style::enNormal_One);
  wares.AddTile<UICtrlWaresNormalTwo>(Style::enNormal_Two);
  wares.AddTile<UICtrlWaresNormalThree>(Style::enNormal_Three);
  wares.AddTile<UICtrlWaresFantasticPackTwo>(Style::enFantasticPack_Two);
  wares.AddTile<UICtrlWaresOfferSmall>(Style::enActivityGiftBagLevel0);
  wares.AddTile<UICtrlWaresOfferLarge>(Style::enActivityGiftBagLevel1);
  wares.AddTile<UICtrlWaresOfferPrice>(Style::enActivityGiftBagLevel2);
});

}  // namespace shop
