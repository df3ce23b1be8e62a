#include "activities/Activities.h"
#include "config/TableFormat.h"
#include "events/savingpot/SavingPotWindows.h"
#include "shop/purchase/PurchaseKinds.h"
#include "shop/ShopEvents.h"
#include "shop/strategy/GiftOrderChooseManger.h"
#include "shop/strategy/PurchasePopManager.h"
#include "ui/core/WindowList.h"

namespace events {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("SavingPotRankTable", config::GameTable::SavingPotRankTableAsset);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlIconSavingPot>();
  windows.Add<UICtrlSavingPot>();
  windows.Add<UICtrlSavingPotBuyCoinSuccess>();
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<SavingPotActivityManager, UICtrlIconSavingPot>();
});

const core::Registration<shop::PurchaseKinds> s_kinds([](shop::PurchaseKinds& kinds) {
  kinds.Add(
      shop::EnStoreWaresType::SavingPotGiftBag,
      {.Deliver =
           [](const shop::Purchase& purchase) { SavingPotActivityManager::Instance().OnBought(purchase); },
       .Show =
           [](const shop::Purchase& purchase) {
             UICtrlSavingPot::CloseUI();
             UICtrlSavingPotBuyCoinSuccess::OpenUI({.RewardDataList = purchase.contents});
           },
       .Failed =
           [](const shop::Ware&, shop::PurchaseFailureReason reason) {
             SavingPotActivityManager::Instance().OnNotBought(reason);
           }});
});

const core::Registration<shop::PriceSteps> s_steps([](shop::PriceSteps& steps) {
  steps.Add(shop::GiftType::SavingPot, [] {
    return shop::PriceSteps::Of(config::GameTable::SavingPotRankTableAsset.Rows(), &SavingPotRankData::Rank,
                                &SavingPotRankData::ShopId);
  });
});

const core::Registration<shop::PurchasePops> s_pops([](shop::PurchasePops& pops) {
  pops.Add({.id = ui::UIPopDefinitionEnum::MAIN_AND_LOGIN_SAVINGPOT,
            .kind = shop::PurchasePopEnum::SavingPot,
            .open = [] { SavingPotActivityManager::Instance().OpenSavingPotUI(); },
            .isDue = [] { return SavingPotActivityManager::Instance().CheckPopSavingPotWindow(); }});
});

}  // namespace events
