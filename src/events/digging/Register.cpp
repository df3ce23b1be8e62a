#include "activities/Activities.h"
#include "config/TableChecks.h"
#include "config/TableFormat.h"
#include "events/digging/TempleDiggingIcon.h"
#include "events/digging/TempleDiggingTables.h"
#include "events/digging/UICtrlTempleDigging.h"
#include "level/windows/LevelEvents.h"
#include "ui/core/WindowList.h"

namespace events {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("TempleDiggingMapTable", config::GameTable::TempleDiggingMapTableAsset);
  tables.Add("TempleDiggingTreasureTable", config::GameTable::TempleDiggingTreasureTableAsset);
});

const core::Registration<config::TableChecks> s_checks([](config::TableChecks& checks) {
  checks.Add({"TempleDiggingMapTable", "TempleDiggingTreasureTable"}, &FindDiggingMistakes);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlIconTempleDigging>();
  windows.Add<UICtrlTempleDigging>();
  windows.Add<UICtrlTempleDiggingInstruction>();
  windows.AddItem<UIItemTempleDiggingChamber>();
  windows.AddItem<UIItemTempleDiggingChessBoard>();
  windows.AddItem<UIItemTempleDiggingRewardPart>();
  windows.AddItem<UIItemTempleDiggingTopLayer>();
  windows.AddItem<UIItemTempleDiggingTopPart>();
  windows.AddItem<UIItemTempleDiggingTopSlot>();
  windows.AddItem<UIItemTempleDiggingTreasure>();
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<TempleDiggingManager, UICtrlIconTempleDigging>();
});

// A won level would bring pickaxes.
const core::Registration<level::EventPanelList> s_panels([](level::EventPanelList& panels) {
  panels.AddStake(level::SaveDialogTypeEnum::TempleDigging, []() -> std::optional<level::LevelStake> {
    TempleDiggingManager& digging = TempleDiggingManager::Instance();
    if (!digging.IsOpen()) return {};
    return level::LevelStake{.count = digging.GetCurCollectScore()};
  });
});

}  // namespace events
