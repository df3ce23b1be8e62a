/*
 * Hooks the land under clouds into the rest of the game: its tables, components, windows,
 * activities, cloud record, event panel and purchase kind. Each block is a namespace-scope
 * constant whose constructor takes the function that goes with one kind of list, so no code here
 * calls these functions directly. The cloud record is the one block with arithmetic of its own,
 * because it has to count energy that has been given but hasn't reached the counter.
 */
#include "core/Register.h"
#include "activities/Activities.h"
#include "activities/CollectStake.h"
#include "config/TableFormat.h"
#include "engine/content/Template.h"
#include "exploration/FogExplorationEnergyGiftBag.h"
#include "exploration/FogExplorationTaskTables.h"
#include "exploration/things/FogExplorationMapRoot.h"
#include "exploration/windows/FogExplorationWindows.h"
#include "exploration/windows/UICtrlFogExploration.h"
#include "exploration/windows/UICtrlFogExplorationBuyEnergy.h"
#include "exploration/windows/UICtrlFogExplorationTaskMain.h"
#include "net/cloud/CloudRecords.h"
#include "records/FogExploration.pb.h"
#include "rewards/DelayRewardManager.h"
#include "ui/core/WindowList.h"

namespace exploration {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("FogExplorationChapterConfigTable", config::GameTable::FogExplorationChapterConfigTableAsset);
  tables.Add("FogExplorationEnergyGiftBagConfigTable",
             config::GameTable::FogExplorationEnergyGiftBagConfigTableAsset);
  tables.Add("FogExplorationTaskConfigTable", config::GameTable::FogExplorationTaskConfigTableAsset);
});

const core::Registration<core::ComponentList> s_components([](core::ComponentList& components) {
  components.Add<FogExplorationItem>("FogExplorationItem");
  components.Add<FogExplorationMap>("FogExplorationMap");
  components.Add<FogExplorationMapRoot>("FogExplorationMapRoot");
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlFogExploration>();
  windows.Add<UICtrlFogExplorationBuyEnergy>();
  windows.Add<UICtrlFogExplorationEnergyGiftBag>();
  windows.Add<UICtrlFogExplorationExitRetention>();
  windows.Add<UICtrlFogExplorationFinish>();
  windows.Add<UICtrlFogExplorationGiftBoxReward>();
  windows.Add<UICtrlFogExplorationInstruction>();
  windows.Add<UICtrlFogExplorationStart>();
  windows.Add<UICtrlFogExplorationTaskMain>();
  windows.Add<UICtrlIconFogExploration>();
  windows.AddItem<FogExplorationItemPopWindow>();
  windows.AddItem<FogExplorationTaskPathEndPoint>();
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  // The first manager comes with its icon window; the gift bag's is added without one.
  activities.Add<FogExplorationActivityManager, UICtrlIconFogExploration>();
  activities.Add<FogExplorationEnergyGiftBagManager>();
});

const core::Registration<net::CloudRecords> s_records([](net::CloudRecords& records) {
  using Game::Proto::ConfFogExplorationEnergy;
  // As with coins, what is still on its way to the counter is the player's, too.
  static const auto onItsWay = [] {
    return rewards::DelayRewardManager::Instance().PendingCount(rewards::ItemType::FogExplorationEnergy);
  };
  // Both functions capture nothing; onItsWay is static so that they can still use it.
  records.Add<ConfFogExplorationEnergy>(
      FogExplorationActivityData::Cloud,
      [](ConfFogExplorationEnergy& record) {
        // Saves what the player has in all: with 10 on the counter and 3 on their way, the record
        // says 13.
        record.set_energycount(FogExplorationActivityData::Instance().EnergyCount + onItsWay());
      },
      [](const ConfFogExplorationEnergy& record) {
        // Reading takes the pending energy off again, since it still has to arrive and would
        // otherwise count twice: 13 with 3 pending sets 10. A record of 2 with 3 pending would
        // give -1, so the counter stops at 0.
        FogExplorationActivityData::Instance().EnergyCount = std::max(0, record.energycount() - onItsWay());
      });
});

const core::Registration<level::EventPanelList> s_panels(
    &activities::AddCollectStake<FogExplorationActivityManager, level::SaveDialogTypeEnum::FogExploration>);

const core::Registration<shop::PurchaseKinds> s_kinds([](shop::PurchaseKinds& kinds) {
  kinds.Add(shop::EnStoreWaresType::FogExplorationEnergyGiftbag,
            shop::OfferKind<FogExplorationEnergyGiftBagManager>());
});

}  // namespace exploration
