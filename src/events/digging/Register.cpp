/*
 * Makes the digging known to the rest of the program. Each constant hands core::Registration a
 * function that fills one list: the tables, their check, the windows and their items, the activity
 * with its icon, and the panel at which pickaxes are collected. A new window, item or table of the
 * digging has to be added here by hand.
 */
#include "activities/Activities.h"
#include "activities/CollectStake.h"
#include "config/TableChecks.h"
#include "config/TableFormat.h"
#include "events/digging/TempleDiggingIcon.h"
#include "events/digging/TempleDiggingTables.h"
#include "events/digging/UICtrlTempleDigging.h"
#include "ui/core/WindowList.h"

namespace events {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("TempleDiggingMapTable", config::GameTable::TempleDiggingMapTableAsset);
  tables.Add("TempleDiggingTreasureTable", config::GameTable::TempleDiggingTreasureTableAsset);
});

// The check needs both tables: the map rows name the animals by id, and the treasure rows give
// their sizes and how they lie.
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

const core::Registration<level::EventPanelList> s_panels(
    &activities::AddCollectStake<TempleDiggingManager, level::SaveDialogTypeEnum::TempleDigging>);

}  // namespace events
