#pragma once
// What the phone reminds players of: each at its hour of its day, every week.
#include "config/Table.h"
#include "core/time/DateTime.h"

namespace app {

struct PushNotificationTableData {
  int ID = 0;
  int HourOfDay = 0;
  int DayOfWeek = 0;  // from Sunday, 0, to Saturday
  int Priority = 0;
  int TitleID = 0, ContentDescID = 0;
  int AchieveLevel = 0;  // for players who have come so far
  std::string ESName;    // in reports
  FIELDS(ID, HourOfDay, DayOfWeek, Priority, TitleID, ContentDescID, AchieveLevel, ESName)

  core::DateTime GetFireTime() const;  // the next one, local
};
using PushNotificationTable = config::Table<PushNotificationTableData, nullptr>;

}  // namespace app

namespace config::GameTable {
inline app::PushNotificationTable PushNotificationTableAsset;
}
