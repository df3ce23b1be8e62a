#include "activities/Activities.h"
#include "activities/merge/bakery/Merge3ActivityManager.h"
#include "config/TableChecks.h"
#include "config/TableFormat.h"

namespace activities {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("Merge3ActivityMapTable", config::GameTable::Merge3ActivityMapTableAsset);
  tables.Add("Merge3ActivityItemTable", config::GameTable::Merge3ActivityItemTableAsset);
});

const core::Registration<ActivityList> s_activities([](ActivityList& activities) {
  activities.Add<Merge3ActivityManager>();
});

const core::Registration<config::TableChecks> s_checks([](config::TableChecks& checks) {
  checks.Add({"Merge3ActivityMapTable", "Merge3ActivityItemTable"}, &FindMerge3Mistakes);
});

}  // namespace activities
