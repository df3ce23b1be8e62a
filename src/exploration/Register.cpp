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
  activities.Add<FogExplorationActivityManager, UICtrlIconFogExploration>();
  activities.Add<FogExplorationEnergyGiftBagManager>();
});

const core::Registration<level::EventPanelList> s_panels(
    &activities::AddCollectStake<FogExplorationActivityManager, level::SaveDialogTypeEnum::FogExploration>);

const core::Registration<shop::PurchaseKinds> s_kinds([](shop::PurchaseKinds& kinds) {
  kinds.Add(shop::EnStoreWaresType::FogExplorationEnergyGiftbag,
            shop::OfferKind<FogExplorationEnergyGiftBagManager>());
});

}  // namespace exploration
