#include "activities/Activities.h"
#include "events/starterpacks/StarterPacks.h"
#include "shop/page/StoreWares.h"
#include "shop/strategy/PurchasePopManager.h"
#include "ui/core/WindowList.h"

namespace events {

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlBreakIce>();
  windows.Add<UICtrlNewFriendGift>();
  windows.Add<UICtrlWaresBreakIceTwo>();
  windows.Add<UICtrlIconBreakIce>();
  windows.Add<UICtrlIconFrontBreakIce>();
  windows.Add<UICtrlIconNewFriend>();
  windows.Add<UICtrlIconNewFriend099>();
  windows.Add<UICtrlIconNewFriend199>();
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<FrontIceBreakGiftBagManager, UICtrlIconFrontBreakIce>();
  activities.Add<IceBreakManager, UICtrlIconBreakIce>();
  activities.Add<NewFriendGiftBagManager, UICtrlIconNewFriend>();
  activities.Add<NewFriendGiftBag199Mgr, UICtrlIconNewFriend199>();
  activities.Add<NewFriendGiftBag099Mgr, UICtrlIconNewFriend099>();
});

const core::Registration<shop::PurchasePops> s_pops([](shop::PurchasePops& pops) {
  using enum shop::PurchasePopEnum;
  using enum ui::UIPopDefinitionEnum;
  using Front = FrontIceBreakGiftBagManager;
  pops.Add({.id = MAIN_BREAKICE,
            .kind = BreakIceOne,
            .open = [] { Front::Instance().ShowFrontIceBreakWindow(); },
            .isDue = [] { return Front::Instance().CheckPopFrontIceBreakMainWindow(); }});
  pops.Add({.id = LOGIN_BREAKICE_ONE,
            .kind = BreakIceOne,
            .open = [] { Front::Instance().PopPage(LOGIN_BREAKICE_ONE); },
            .isDue = [] { return Front::Instance().CheckIconActive(); }});
  pops.Add({.id = LOGIN_BREAKICE_TWO,
            .kind = BreakIceTwo,
            .open = [] { IceBreakManager::Instance().PopPage(LOGIN_BREAKICE_TWO); },
            .isDue = [] { return IceBreakManager::Instance().CheckIconActive(); }});
});

const core::Registration<shop::StoreWares> s_wares([](shop::StoreWares& wares) {
  wares.Add(shop::EnStoreWaresType::GiftBag, [](const shop::StoreWaresInfo& ware) {
    return shop::GiftBagManager::Instance().IsUnlockGiftBag(ware.ID);
  });
  wares.AddTile<UICtrlWaresBreakIceTwo>(shop::EnStoreWaresDisplayStyle::enBreakIceTwo);
});

template <class TPack>
static void AddPack(shop::GiftBags& bags, int id) {
  bags.Add(
      ENGiftBagType(id), [] { return TPack::Instance().CheckIconActive(); },
      [](const shop::Purchase& purchase) { TPack::Instance().OnBought(purchase); });
}

const core::Registration<shop::GiftBags> s_bags([](shop::GiftBags& bags) {
  using enum ENGiftBagType;
  AddPack<FrontIceBreakGiftBagManager>(bags, int(iceBag_299));
  AddPack<IceBreakManager>(bags, int(iceBag_099));
  AddPack<NewFriendGiftBag199Mgr>(bags, int(NewFriendGift_199));
  AddPack<NewFriendGiftBag099Mgr>(bags, int(NewFriendGift_099));
  for (int id = int(NewFriendGiftLittle); id <= int(NewFriendGiftAll); ++id)
    AddPack<NewFriendGiftBagManager>(bags, id);
});

}  // namespace events
