/*
 * Reads a single number, picked by a member pointer, from the control table for an event.
 */
#include "activities/ActivityTables.h"

#include <algorithm>

namespace activities {
namespace {

int OfFirstRow(int activityId, int TimeActivityControllerTableData::*member) {
  const auto& rows = config::GameTable::TimeActivityControllerTableAsset.Rows();
  // The search goes in table order, so of several rows for one event the earliest answers.
  auto row = std::ranges::find(rows, activityId, &TimeActivityControllerTableData::ActivityID);
  return row == rows.end() ? -1 : *row.*member;
}

}  // namespace

int GetUnlockLevel(int activityId) {
  return OfFirstRow(activityId, &TimeActivityControllerTableData::OpenLevel);
}
int GetOpenTimeID(int activityId) { return OfFirstRow(activityId, &TimeActivityControllerTableData::TimeID); }

}  // namespace activities
