#include "config/TableFormat.h"
#include "core/Registration.h"
#include "home/whatsnew/UpgradeNoticeTable.h"

namespace home {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("UpgradeNoticeTable", config::GameTable::UpgradeNoticeTableAsset);
});

}  // namespace home
