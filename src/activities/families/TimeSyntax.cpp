/*
 * Reads schedules from text and decides by them which state an event takes next. Create turns a
 * row into an anchor, a loop length and zones in seconds from the start of a loop; the other
 * methods place a moment in its loop and compare it with those zones. GetNextState also finds the
 * zones of the last opening and leaving, because one zone allows one opening. It writes nothing
 * but the settle state, so the caller has to store the result.
 */
#include "activities/families/TimeSyntax.h"

#include <cmath>

#include "app/AppStateManager.h"
#include "config/ConvertorTool.h"
#include "core/DebugView.h"
#include "db/ActivityDB.h"
#include "player/User.h"

namespace activities {

using core::DateTime;

namespace {

std::vector<std::string> Split(const std::string& text, char separator) {
  return config::ConvertorTool::StringToList_String(text, separator);
}

// "3-12-0": three days and twelve hours.
double SecondsOf(const std::string& token) {
  // "1-6-30" gives 86400 + 21600 + 1800 = 109800 seconds. With more or fewer than three parts it
  // is reported and counts as 0.
  const std::vector<int> parts = db::ActivityDB::SplitIds(token, '-');
  if (parts.size() == 3) return parts[0] * 86400.0 + parts[1] * 3600.0 + parts[2] * 60.0;
  core::DebugView::Assert("Wrong TimeStr in Token 'x/x/x' in Common Activity Loop Manager!");
  return 0;
}

}  // namespace

// 1102 becomes 11, and 11 stays 11. An event's own id therefore has to be below 100, or it would
// be taken for a variant.
int GetDefaultActivityId(int id) { return id < 100 ? id : id / 100; }

std::vector<LoopZone> ParseTimeSyntax(const std::string& text) {
  std::vector<LoopZone> zones;
  for (const std::string& part : Split(text, ';')) {
    const std::vector<std::string> tokens = Split(part, ',');
    if (tokens.size() != 2) {
      core::DebugView::Assert("Wrong TimeStr in Common Activity Loop Manager!");
      continue;
    }
    const double start = SecondsOf(tokens[0]);
    // The second token is a length, not an end: "3-12-0,1-0-0" gives a zone from 302400 to 388800.
    zones.push_back({0, start, start + SecondsOf(tokens[1])});
  }
  return zones;
}

std::optional<TimeSyntaxInfo> TimeSyntaxInfo::Create(int rowId) {
  const auto* row = config::GameTable::TimeSyntaxActivityConfigTableAsset.Lookup(rowId);
  DateTime anchor;
  if (!row || !DateTime::TryParse(row->Anchor, anchor) || row->TimeSyntax.empty() || row->Loop < 0) return {};
  // Minutes become seconds here. A PreEndTime of -1 turns into -60, which IsInPreEndTime treats
  // like 0, as no limit.
  return TimeSyntaxInfo{.Times = {anchor, double(row->Loop) * 86400, ParseTimeSyntax(row->TimeSyntax)},
                        .ActivityID = rowId,
                        .OpenLevel = row->OpenLevel,
                        .ActiveDay = row->ActiveDay,
                        .GroupId = row->GroupId,
                        .Switch = row->Switch,
                        .EarlyEnd = row->EarlyEnd,
                        .PreEndTime = row->PreEndTime * 60.0,
                        .SettleTime = row->SettleTime * 60.0};
}

bool TimeSyntaxInfo::CheckValid() const {
  return ActivityID >= 0 && Times.Anchor <= player::User::Instance().AppTime.Get();
}

bool TimeSyntaxInfo::IsInPreEndTime(const LoopZone& zone, const DateTime& now) const {
  // For a zone ending at 172800 and a PreEndTime of 3600, openings stop at 169200. An event that
  // already runs isn't affected.
  return PreEndTime > 0 && !zone.IsNull() && zone.End <= Times.Find(now).Time + PreEndTime;
}

double TimeSyntaxInfo::GetRemainTimeInSeconds(const DateTime& now) const {
  const LoopZone zone = Times.GetZone(now);
  return zone.IsNull() ? -1 : zone.End - Times.Find(now).Time;
}
double TimeSyntaxInfo::GetPassedTimeInSeconds(const DateTime& now) const {
  const LoopZone zone = Times.GetZone(now);
  return zone.IsNull() ? -1 : Times.Find(now).Time - zone.Start;
}

// ---------------------------------------------------------------- the next state

ActivityState TimeSyntaxInfo::Ending(const LoopZone& last, const DateTime& now,
                                     ActivitySettleState& settle) const {
  // Away from the main state the event only waits, and the settle state is left as it was.
  if (!app::AppStateManager::Instance().IsMainState()) return ActivityState::WAIT_SETTLE;
  if (last.IsNull()) return ActivityState::SETTLE;
  // A zone's End counts from the start of its loop, so the loops before it are added. With loops
  // of 604800 seconds, LoopNum 2 and End 172800 lie 1382400 seconds after the anchor.
  const DateTime end = Times.Anchor.AddSeconds(last.LoopNum * Times.LoopSeconds + last.End);
  const bool isFresh = SettleTime > 0 && (now - end).TotalSeconds() < SettleTime;
  settle = isFresh ? ActivitySettleState::Valuable : ActivitySettleState::Formalistic;
  return ActivityState::SETTLE;
}

ActivityState TimeSyntaxInfo::GetNextState(const ActivityRecord& record, const DateTime& now,
                                           bool isInGameUpdate, ActivitySettleState& settleState,
                                           const std::function<bool()>& extraCondition) const {
  using enum ActivityState;
  const LoopZone zone = Times.GetZone(now), opened = Times.GetZone(record.OpenTime());
  const auto mayOpen = [&] {
    // The extra condition comes last, so it is only asked when the times already allow an opening.
    return !zone.IsNull() && !zone.IsEqualWith(opened) && !IsInPreEndTime(zone, now) && extraCondition();
  };
  const bool isHome = app::AppStateManager::Instance().IsMainState();
  switch (record.State()) {
    case None:
      if (zone.IsNull() || zone.IsEqualWith(opened)) return OFF;
      // Staying None rather than OFF keeps the event before its first run, so the manager goes on
      // checking the player's days.
      return mayOpen() ? ON : None;
    case ON:
      if (zone.IsNull()) return Ending(opened, now, settleState);
      settleState = ActivitySettleState::None;
      // Another zone may follow without a gap. The old run has to be settled first, even though
      // the present lies in a zone.
      if (!zone.IsEqualWith(opened)) return isHome ? SETTLE : WAIT_SETTLE;
      return extraCondition() ? ON : OFF;
    case OFF:
      settleState = ActivitySettleState::None;
      // This matters for an event that opened in an earlier zone and was left in this one: mayOpen
      // alone would let it open again.
      if (EarlyEnd && zone.IsEqualWith(Times.GetZone(record.LastLeaveTime()))) return OFF;
      return mayOpen() ? ON : OFF;
    case WAIT_SETTLE:
      return isHome || isInGameUpdate ? SETTLE : WAIT_SETTLE;
    case SETTLE:
      // If a new zone has begun by now, it opens straight from here without passing through OFF.
      return mayOpen() ? ON : OFF;
  }
  return None;
}

}  // namespace activities
