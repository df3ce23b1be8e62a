/*
 * Makes the event known to the rest of the program: its tables and their check, its windows, its
 * manager with the home icon, and its part in the panels of a level. Nothing here is called by
 * name; each static object hands over a function that fills one list.
 */
#include "activities/Activities.h"
#include "activities/merge/bakery/Merge3ActivityWindows.h"
#include "activities/merge/MergeStake.h"
#include "config/TableChecks.h"
#include "config/TableFormat.h"
#include "ui/core/WindowList.h"

namespace activities {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("Merge3ActivityMapTable", config::GameTable::Merge3ActivityMapTableAsset);
  tables.Add("Merge3ActivityItemTable", config::GameTable::Merge3ActivityItemTableAsset);
});

const core::Registration<config::TableChecks> s_checks([](config::TableChecks& checks) {
  using namespace config::GameTable;
  // The check is named by the same two table names that are added above, and its template takes
  // the same two tables. Renaming or replacing one has to be done in both places.
  checks.Add({"Merge3ActivityMapTable", "Merge3ActivityItemTable"},
             &FindMergeMapMistakes<Merge3ActivityMapTableAsset, Merge3ActivityItemTableAsset>);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlIconMerge3Activity>();
  windows.Add<UICtrlMerge3ActivityMain>();
  windows.Add<UICtrlMerge3ActivityInstruction>();
  windows.Add<UICtrlMerge3ActivityEndPop>();
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<Merge3ActivityManager, UICtrlIconMerge3Activity>();
});

// A won level would bring firewood.
const core::Registration<level::EventPanelList> s_panels([](level::EventPanelList& panels) {
  AddMergeStake<Merge3ActivityManager>(panels, level::SaveDialogTypeEnum::Merge3);
});

}  // namespace activities
