#include "core/Register.h"

#include "account/returning/ReinstallABConfigTable.h"
#include "config/TableChecks.h"
#include "config/TableFormat.h"

namespace account {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("ReinstallABConfigTable", config::GameTable::ReinstallABConfigTableAsset);
});

const core::Registration<config::TableChecks> s_checks([](config::TableChecks& checks) {
  checks.Add({"ReinstallABConfigTable"}, &FindReinstallMistakes);
});

}  // namespace account
