/*
 * Puts the remove-ads pack into the game's lists through static registration objects: its windows,
 * the activity with its icon, the purchase kind and the pop-up that comes by itself, whose
 * callbacks lead to the manager singleton.
 */
#include "activities/Activities.h"
#include "events/removeads/RemoveAdsPackManager.h"
#include "shop/strategy/PurchasePopManager.h"
#include "ui/core/WindowList.h"

namespace events {

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlRemoveADsPack>();
  windows.Add<UICtrlIconRemoveADsPack>();
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<RemoveAdsPackManager, UICtrlIconRemoveADsPack>();
});

const core::Registration<shop::PurchaseKinds> s_kinds([](shop::PurchaseKinds& kinds) {
  shop::PurchaseKind kind = shop::OfferKind<RemoveAdsPackManager>();
  kind.isSoldOnce = true;
  kinds.Add(shop::EnStoreWaresType::RemoveADsPack, kind);
});

const core::Registration<shop::PurchasePops> s_pops([](shop::PurchasePops& pops) {
  // Asking isDue can change the player's values: CheckPurchasePopWindow drops a pop condition that
  // no longer holds.
  pops.Add({.id = ui::UIPopDefinitionEnum::REMOVE_ADS_PACK_FORCE_POP,
            .kind = shop::PurchasePopEnum::RemoveADsPack,
            .open = [] { RemoveAdsPackManager::Instance().PurchasePopWindow(); },
            .isDue = [] { return RemoveAdsPackManager::Instance().CheckPurchasePopWindow(); }});
});

}  // namespace events
