/*
 * Enters the garden into the lists of tables, checks, windows, activities and level panels. The
 * entries are constants at namespace scope, set up without a call from elsewhere, and they don't
 * depend on each other's order here. A new window or table of the garden has to be added to its
 * list as well.
 */
#include "activities/Activities.h"
#include "activities/merge/flowergarden/MergeRushActivityWindows.h"
#include "activities/merge/MergeStake.h"
#include "config/TableChecks.h"
#include "config/TableFormat.h"
#include "ui/core/WindowList.h"

namespace activities {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("MergeRushActivityMapTable", config::GameTable::MergeRushActivityMapTableAsset);
  tables.Add("MergeRushActivityItemTable", config::GameTable::MergeRushActivityItemTableAsset);
});

const core::Registration<config::TableChecks> s_checks([](config::TableChecks& checks) {
  using namespace config::GameTable;
  // The check takes the tables twice: by name, as entered above, and as template arguments. Both
  // must mean the same pair, in the order map, then item.
  checks.Add({"MergeRushActivityMapTable", "MergeRushActivityItemTable"},
             &FindIceMapMistakes<MergeRushActivityMapTableAsset, MergeRushActivityItemTableAsset>);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlIconMergeRushActivity>();
  windows.Add<UICtrlMergeRushActivityMain>();
  windows.Add<UICtrlMergeRushActivityBook>();
  windows.Add<UICtrlMergeRushActivityInstruction>();
  windows.Add<UICtrlMergeRushActivityEndPop>();
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  // The icon window named here is also in the window list above.
  activities.Add<MergeRushActivityManager, UICtrlIconMergeRushActivity>();
});

// A won level would bring seeds.
const core::Registration<level::EventPanelList> s_panels([](level::EventPanelList& panels) {
  AddMergeStake<MergeRushActivityManager>(panels, level::SaveDialogTypeEnum::MergeRush);
});

}  // namespace activities
