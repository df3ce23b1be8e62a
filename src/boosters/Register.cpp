#include "boosters/BoostProductTable.h"
#include "config/TableFormat.h"

namespace boosters {

void RegisterTables(config::TableList& tables) {
  tables.Add("BoostProductTable", config::GameTable::BoostProductTableAsset);
}

}  // namespace boosters
