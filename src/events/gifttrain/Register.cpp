/*
 * Makes the train known to the rest of the program: its tables and their checks, windows,
 * activity, kind of purchase, skin, pop-up and cloud record. Each registration is a constant with
 * a function that adds to one list, so nothing here is called by name. The work itself is left to
 * EverlastingTreasureManager, which the pop-up and the record ask for only when their functions
 * run.
 */
#include "activities/Activities.h"
#include "activities/festivals/FestivalSkinManager.h"
#include "config/TableChecks.h"
#include "config/TableFormat.h"
#include "events/gifttrain/EverlastingTreasureWindows.h"
#include "net/cloud/CloudRecords.h"
#include "player/User.h"
#include "records/EverlastingTreasure.pb.h"
#include "shop/strategy/PurchasePopManager.h"
#include "ui/core/WindowList.h"

namespace events {

using config::GameTable::EverlastingTreasureRewardTableAsset;
using config::GameTable::EverlastingTreasureTableAsset;

using Game::Proto::ConfEverlastingTreasureData;

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("EverlastingTreasureTable", EverlastingTreasureTableAsset);
  tables.Add("EverlastingTreasureRewardTable", EverlastingTreasureRewardTableAsset);
});

static std::vector<std::string> FindMistakes() {
  std::vector<std::string> mistakes;
  int place = 0;
  for (const EverlastingTreasureTableData& wagon : EverlastingTreasureTableAsset.Rows()) {
    // The IDs must be 1, 2, 3 and so on in the order of the rows, because the stage is a wagon's
    // place and the page steps through it by one. With 1, 2, 4, 5 the third row reports wagon 3
    // and the fourth reports wagon 4, so one gap shows up in every row after it.
    if (wagon.ID != ++place) mistakes.push_back("there is no wagon " + std::to_string(place));
    // Both ways are mistakes: a wagon that is sold without a ShopID, and a free one that has one.
    if (wagon.IsPurchase != (wagon.ShopID > 0))
      mistakes.push_back("wagon " + std::to_string(wagon.ID) + " isn't what its columns say");
  }
  for (const EverlastingTreasureRewardTableData& mark : EverlastingTreasureRewardTableAsset.Rows()) {
    // FillJar goes from mark to mark and needs at least one lolly between them to get on.
    if (mark.Score < 1) mistakes.push_back("mark " + std::to_string(mark.ID) + " needs no lollies");
  }
  return mistakes;
}

const core::Registration<config::TableChecks> s_checks([](config::TableChecks& checks) {
  checks.Add({"EverlastingTreasureTable", "EverlastingTreasureRewardTable"}, &FindMistakes);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlIconEverlastingTreasure>();
  windows.Add<UICtrlEverlastingTreasureNew>();
  windows.Add<UICtrlEverlastingTreasureReward>();
  // Cards and marks are items inside the windows above, not windows of their own, so they are
  // added with AddItem.
  windows.AddItem<UICtrlEverlastingTreasureCard>();
  windows.AddItem<UICtrlEverlastingRewardItem>();
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<EverlastingTreasureManager, UICtrlIconEverlastingTreasure>();
});

const core::Registration<shop::PurchaseKinds> s_kinds([](shop::PurchaseKinds& kinds) {
  kinds.Add(shop::EnStoreWaresType::EverlastingTreasure, shop::OfferKind<EverlastingTreasureManager>());
});

const core::Registration<activities::FestivalSkinFeatures> s_skins(
    [](activities::FestivalSkinFeatures& features) {
      // SkinName in the windows asks for the skin by this same feature ID.
      features.Add(
          {activities::FestivalSkinFeatureId::EverlastingTreasure, "candy", "hotfix_everlastingtreasure_"});
    });

const core::Registration<shop::PurchasePops> s_pops([](shop::PurchasePops& pops) {
  pops.Add({.id = ui::UIPopDefinitionEnum::EVERLASTING_TREASURE_CYCLE_POP,
            .kind = shop::PurchasePopEnum::EverlastingTreasure,
            .open = [] { EverlastingTreasureManager::Instance().PurchasePopWindow(); },
            .isDue = [] { return EverlastingTreasureManager::Instance().CheckCyclePop(); }});
});

const core::Registration<net::CloudRecords> s_records([](net::CloudRecords& records) {
  records.Add<ConfEverlastingTreasureData>(
      storage::UserDataType::everlasting_treasure,
      [](ConfEverlastingTreasureData& record) {
        // The stage means something only together with its run, so both go into one record, though
        // the stage is kept in User and the run in EverlastingTreasureData.
        record.set_stage(player::User::Instance().EverlastingTreasureCurStage);
        record.set_activitytype(player::User::Instance().EverlastingTreasureActivityType);
        record.set_run(EverlastingTreasureData::Instance().run);
      },
      [](const ConfEverlastingTreasureData& record) {
        // What comes from the cloud isn't written into the fields here. The manager gets all three
        // values in one call and can weigh the stage against its run.
        EverlastingTreasureManager::Instance().OnRemoteChangeStage(record.run(), record.stage(),
                                                                   record.activitytype());
      });
});

}  // namespace events
