#include "boosters/BoostProductTable.h"
#include "config/TableFormat.h"
#include "core/Registration.h"

namespace boosters {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("BoostProductTable", config::GameTable::BoostProductTableAsset);
});

}  // namespace boosters
