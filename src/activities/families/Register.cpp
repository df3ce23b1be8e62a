/*
 * Enters the tables of these activities in the list of tables, each under its name.
 */
#include "activities/families/DurationActivity.h"
#include "activities/families/PeriodOffer.h"
#include "activities/families/TimeSyntax.h"
#include "config/TableFormat.h"
#include "core/Registration.h"

namespace activities {

// Building this object during static initialisation hands the function over, so no other code has
// to mention s_tables.
const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  using namespace config::GameTable;
  tables.Add("DurationActivityConfigTable", DurationActivityConfigTableAsset);
  tables.Add("StartAtZoneForPeriodActivityTable", StartAtZoneForPeriodActivityTableAsset);
  tables.Add("TimeSyntaxActivityConfigTable", TimeSyntaxActivityConfigTableAsset);
});

}  // namespace activities
