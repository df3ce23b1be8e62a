/*
 * Adds the mission table, under its name, to the list of config tables through a file-level
 * registration object.
 */
#include "activities/missions/MissionConfigTable.h"
#include "activities/missions/MissionSystem.h"
#include "config/TableFormat.h"
#include "core/Registration.h"

namespace activities {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("MissionConfigTable", config::GameTable::MissionConfigTableAsset);
});

}  // namespace activities
