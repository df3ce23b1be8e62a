/*
 * Adds the reinstall table, its check and the UICtrlIconRestoreProgress window to the program's
 * lists, through static objects at start. Table and check go by the same name, so a new name has
 * to be given in both places.
 */
#include "core/Register.h"

#include "account/returning/ReinstallABConfigTable.h"
#include "account/returning/UICtrlIconRestoreProgress.h"
#include "config/TableChecks.h"
#include "config/TableFormat.h"
#include "ui/core/WindowList.h"

namespace account {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("ReinstallABConfigTable", config::GameTable::ReinstallABConfigTableAsset);
});

const core::Registration<config::TableChecks> s_checks([](config::TableChecks& checks) {
  checks.Add({"ReinstallABConfigTable"}, &FindReinstallMistakes);
});

const core::Registration<ui::WindowList> s_windows([](ui::WindowList& windows) {
  windows.Add<UICtrlIconRestoreProgress>();
});

}  // namespace account
