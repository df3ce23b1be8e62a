#include "core/Register.h"
#include "config/TableFormat.h"
#include "exploration/FogExplorationTaskTables.h"

namespace exploration {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("FogExplorationChapterConfigTable", config::GameTable::FogExplorationChapterConfigTable);
  tables.Add("FogExplorationTaskConfigTable", config::GameTable::FogExplorationTaskConfigTableAsset);
});

}  // namespace exploration
