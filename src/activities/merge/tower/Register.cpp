/*
 * Makes the tower known to the rest of the program: its tables, their check, its windows, the
 * activity and its panel at a won level. Each registration is a constant at namespace scope that
 * hands over a function to fill one list, so no other code has to name the tower.
 */
#include "activities/Activities.h"
#include "activities/merge/MergeStake.h"
#include "activities/merge/tower/Merge4ActivityWindows.h"
#include "config/TableChecks.h"
#include "config/TableFormat.h"
#include "ui/core/WindowList.h"

namespace activities {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  // The same names are given to the check below, so a renamed table has to be changed in both
  // places.
  tables.Add("Merge4ActivityMapTable", config::GameTable::Merge4ActivityMapTableAsset);
  tables.Add("Merge4ActivityItemTable", config::GameTable::Merge4ActivityItemTableAsset);
});

const core::Registration<config::TableChecks> s_checks([](config::TableChecks& checks) {
  using namespace config::GameTable;
  // The names and the template arguments must speak of the same two tables.
  checks.Add({"Merge4ActivityMapTable", "Merge4ActivityItemTable"},
             &FindIceMapMistakes<Merge4ActivityMapTableAsset, Merge4ActivityItemTableAsset>);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlIconMerge4Activity>();
  windows.Add<UICtrlMerge4ActivityMain>();
  windows.Add<UICtrlMerge4ActivityInstruction>();
  windows.Add<UICtrlMerge4ActivityEndPop>();
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  // Pairs the manager with the icon that stands for it.
  activities.Add<Merge4ActivityManager, UICtrlIconMerge4Activity>();
});

// A won level would bring magic.
const core::Registration<level::EventPanelList> s_panels([](level::EventPanelList& panels) {
  AddMergeStake<Merge4ActivityManager>(panels, level::SaveDialogTypeEnum::Merge4);
});

}  // namespace activities
