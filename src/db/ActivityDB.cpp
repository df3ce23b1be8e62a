/*
 * Fills and moves the rows of timed activities when they are loaded, resets the player's event
 * data, and turns lists of ids into text and back. Loading first mends rows without ids, then
 * takes over the older preferences once, guarded by m_isMoved. The word "empty" stands for a list
 * without ids: OnLoaded and JoinIds write it, and SplitIds finds no number in it.
 */
#include "db/ActivityDB.h"

#include "db/OldTexts.h"

namespace db {

ActivityDB::ActivityDB() = default;
ActivityDB::~ActivityDB() = default;

void ActivityDB::OnLoaded() {
  // Before the early return below, so that this happens at each load and not just at the move.
  for (SqlActivityTableData& row : Activities.All()) {
    if (row.ActiveIds.empty()) row.ActiveIds = "empty";
    if (row.NextActiveIds.empty()) row.NextActiveIds = "empty";
  }
  if (m_isMoved != 0) return;
  using Row = SqlActivityTableData;
  // The family's number goes along, as the three families may use the same ids. The column is a
  // member pointer whose type varies, hence auto.
  auto move = [&](const char* preference, ActivityFamily family, auto column) {
    MovePairs(preference, Activities, column, int(family));
  };
  constexpr auto kDuration = ActivityFamily::Duration;
  move("DurationActivityLOT", kDuration, &Row::LastOpenTime);
  move("DurationActivityCDE", kDuration, &Row::CoolDownEnd);
  move("DurationActivitySettleFinishFlags", kDuration, &Row::FinishFlags);
  move("DurationActivityState", kDuration, &Row::State);
  move("DurationActivityVersionCode", kDuration, &Row::VersionCode);
  constexpr auto kTimeSyntax = ActivityFamily::TimeSyntax;
  move("TimeSyntaxActivityLLT", kTimeSyntax, &Row::LastLeaveTime);
  move("TimeSyntaxActivityOpenTime", kTimeSyntax, &Row::StartTime);
  move("TimeSyntaxActivityOpenLoop", kTimeSyntax, &Row::OpenLoop);
  move("TimeSyntaxActivityActiveId", kTimeSyntax, &Row::ActiveId);
  move("TimeSyntaxActivityNextActiveId", kTimeSyntax, &Row::NextActiveId);
  move("TimeSyntaxActivitySettleFinishFlags", kTimeSyntax, &Row::FinishFlags);
  move("TimeSyntaxActivityState", kTimeSyntax, &Row::State);
  move("TimeSyntaxActivityVersionCode", kTimeSyntax, &Row::VersionCode);
  constexpr auto kPeriod = ActivityFamily::StartAtZoneForPeriod;
  move("StartAtZoneForPeriodActivityLLT", kPeriod, &Row::LastLeaveTime);
  move("StartAtZoneForPeriodActivityStartTime", kPeriod, &Row::StartTime);
  move("StartAtZoneForPeriodActivitySettleFinishFlags", kPeriod, &Row::FinishFlags);
  move("StartAtZoneForPeriodActivityState", kPeriod, &Row::State);
  move("StartAtZoneForPeriodActivityVersionCode", kPeriod, &Row::VersionCode);
  move("StartAtZoneForPeriodActivityReadyCount", kPeriod, &Row::ReadyCount);
  // Last, so that a move broken off by an exception isn't marked as done.
  Moved(m_isMoved);
}

void ActivityDB::ResetData() {
  // If the mark were reset too, the next load would move the old preferences again.
  ResetAllBut({&m_isMoved, &Gve_RulesGuideCompleted, &Old_Gvg_RulesGuideCompleted});
  // After the general reset, since the default of this value and the next is -1.
  TennisDuel_LeadingValue = 0;  // -1 marks a player who never had a duel
  TennisDuel_ActivityVersion = 0;
}

SqlActivityTableData& ActivityDB::EditActivity(ActivityFamily family, int id) {
  return Activities.Edit(int(family) + id);
}

// "3||7" gives 3 and 7: the piece between the bars is empty and dropped. After the last piece
// start is size + 1, which ends the loop.
std::vector<int> ActivityDB::SplitIds(const std::string& ids, char separator) {
  std::vector<int> list;
  for (size_t start = 0; start <= ids.size();) {
    size_t end = std::min(ids.find(separator, start), ids.size());
    if (int id = 0; ParseInto(std::string_view(ids).substr(start, end - start), id)) list.push_back(id);
    start = end + 1;
  }
  return list;
}

std::string ActivityDB::JoinIds(const std::vector<int>& ids) {
  std::string text;
  for (int id : ids) text += (text.empty() ? "" : "|") + std::to_string(id);
  return text.empty() ? "empty" : text;
}

}  // namespace db
