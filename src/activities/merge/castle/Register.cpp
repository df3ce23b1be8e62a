/*
 * Enters the castle into the program's lists: tables, table checks, windows, activities and level
 * panels. Each entry is a constant at namespace scope that holds a callback for its list, so
 * nothing here is called by name, and the file has to be linked in for the castle to be known.
 */
#include "activities/Activities.h"
#include "activities/merge/castle/Merge5ActivityWindows.h"
#include "activities/merge/MergeStake.h"
#include "config/TableChecks.h"
#include "config/TableFormat.h"
#include "ui/core/WindowList.h"

namespace activities {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("Merge5ActivityMapTable", config::GameTable::Merge5ActivityMapTableAsset);
  tables.Add("Merge5ActivityItemTable", config::GameTable::Merge5ActivityItemTableAsset);
});

const core::Registration<config::TableChecks> s_checks([](config::TableChecks& checks) {
  using namespace config::GameTable;
  // These names repeat the ones given to the table list above; a table that is renamed has to be
  // renamed in both places.
  checks.Add({"Merge5ActivityMapTable", "Merge5ActivityItemTable"},
             &FindMergeMapMistakes<Merge5ActivityMapTableAsset, Merge5ActivityItemTableAsset>);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlIconMerge5Activity>();
  windows.Add<UICtrlMerge5ActivityEndPop>();
  windows.Add<UICtrlMerge5ActivityInstruction>();
  windows.Add<UICtrlMerge5ActivityMain>();
  windows.Add<UICtrlMerge5Catalog>();
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  // Manager and icon window are entered as one pair.
  activities.Add<Merge5ActivityManager, UICtrlIconMerge5Activity>();
});

// A won level would bring hammers.
const core::Registration<level::EventPanelList> s_panels([](level::EventPanelList& panels) {
  AddMergeStake<Merge5ActivityManager>(panels, level::SaveDialogTypeEnum::Merge5);
});

}  // namespace activities
