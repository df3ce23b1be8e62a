/*
 * Adds the reminder table to the tables and a notification_status row to the reports. The row's
 * lambda asks the manager when it is called, and gives 1 or 0.
 */
#include "app/notifications/OrvixNotificationManager.h"
#include "app/notifications/PushNotificationTable.h"
#include "config/TableFormat.h"
#include "level/windows/ReportRows.h"

namespace app {

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  tables.Add("PushNotificationTable", config::GameTable::PushNotificationTableAsset);
});

const core::Registration<level::ReportRows> s_reports([](level::ReportRows& rows) {
  rows.Add("notification_status",
           [] { return std::to_string(int(OrvixNotificationManager::Instance().IsSysCanPost)); });
});

}  // namespace app
