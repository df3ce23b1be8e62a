#include "activities/Activities.h"
#include "config/TableFormat.h"
#include "events/turntable/TurntableGiftWindows.h"
#include "ui/core/WindowList.h"

namespace events {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("TurntableGiftTable", config::GameTable::TurntableGiftTableAsset);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlIconTurntableGift>();
  windows.Add<UICtrlTurntableGift>();
  windows.Add<UICtrlTurntableGiftChances>();
  windows.Add<UICtrlTurntableGiftPurchase>();
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<TurntableGiftManager, UICtrlIconTurntableGift>();
});

const core::Registration<shop::PurchaseKinds> s_kinds([](shop::PurchaseKinds& kinds) {
  kinds.Add(shop::EnStoreWaresType::TurntableGift, shop::OfferKind<TurntableGiftManager>());
});

}  // namespace events
