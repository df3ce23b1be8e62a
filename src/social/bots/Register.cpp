/*
 * Adds both robot tables to the config's table list, each under its own name, through a callback
 * that a static object registers.
 */
#include "config/TableFormat.h"
#include "core/Registration.h"
#include "social/bots/RobotTables.h"

namespace social {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("RobotHeadIconTable", GameTable::RobotHeadIconTableAsset);
  tables.Add("RobotRangeRate", GameTable::RobotRangeRateAsset);
});

}  // namespace social
