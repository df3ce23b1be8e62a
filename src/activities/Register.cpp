#include "activities/ActivityTables.h"
#include "config/TableFormat.h"
#include "core/Registration.h"

namespace activities {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  using namespace config::GameTable;
  tables.Add("TimeActivityControllerTable", TimeActivityControllerTableAsset);
  tables.Add("TimeActivityExtendTable", TimeActivityExtendTableAsset);
  tables.Add("TimeActivityGroupTable", TimeActivityGroupTableAsset);
  tables.Add("TimeActivityOpenConfigTable", TimeActivityOpenConfigTableAsset);
});

}  // namespace activities
