/*
 * Puts the piggy bank into the game's lists: its rank table, windows, activity, purchase kind,
 * price steps, pop-up and cloud record. The callbacks for the pop-up go to the manager singleton,
 * while those for the cloud record copy the bank's values out of the player and back.
 */
#include "activities/Activities.h"
#include "config/TableFormat.h"
#include "events/savingpot/SavingPotWindows.h"
#include "net/cloud/CloudRecords.h"
#include "player/User.h"
#include "records/ServerSeason.pb.h"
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
  shop::PurchaseKind kind = shop::OfferKind<SavingPotActivityManager>();
  // The coins shown are those of the purchase, not of the bank, because OnBought may already have
  // begun the next one. The success window opens for a parked purchase only; the bank's page is
  // closed in both cases.
  kind.Show = [](const shop::Purchase& purchase) {
    UICtrlSavingPot::CloseUI();
    if (purchase.isParked) UICtrlSavingPotBuyCoinSuccess::OpenUI({.RewardDataList = purchase.contents});
  };
  kinds.Add(shop::EnStoreWaresType::SavingPotGiftBag, kind);
});

const core::Registration<shop::PriceSteps> s_steps([](shop::PriceSteps& steps) {
  // The rows are read when the steps are asked for, not while the registration runs. SelectRank
  // asks for its order under the same gift type.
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

// Without these two numbers it was written by nobody who had one.
const core::Registration<net::CloudRecords> s_records([](net::CloudRecords& records) {
  using Game::Proto::ConfServerSavingPotData;
  using storage::CsDataPriority;
  records.Add<ConfServerSavingPotData>(
      {storage::UserDataType::savingpot, CsDataPriority::Third, CsDataPriority::Third, 3},
      [](ConfServerSavingPotData& record) {
        const player::User& user = player::User::Instance();
        // The count of passed levels and the pop-ups already shown are not part of the record, so
        // reading it back leaves the player's own values for them.
        record.set_rank(user.SavingPotRank);
        record.set_count(user.SavingPotCoinCount);
        record.set_maxpurchaserank(user.SavingPotPurchaseMaxRank);
        record.set_islastbought(user.SavingPotLastIsBuy);
        record.set_opentimes(user.SavingPotOpenTimes);
      },
      [](const ConfServerSavingPotData& record) {
        // Checked before anything is assigned, so a record is taken whole or not at all: rank 2
        // with a highest bought rank of 0 does not overwrite the coins either.
        if (record.rank() == 0 || record.maxpurchaserank() == 0) return;
        player::User& user = player::User::Instance();
        user.SavingPotRank = record.rank();
        user.SavingPotCoinCount = record.count();
        user.SavingPotPurchaseMaxRank = record.maxpurchaserank();
        user.SavingPotLastIsBuy = record.islastbought();
        user.SavingPotOpenTimes = record.opentimes();
      });
});

}  // namespace events
