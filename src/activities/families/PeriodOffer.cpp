/*
 * Turns a table row into the times of an offer and works out its next state. Create picks the loop
 * length for the player's day and converts the row to seconds; GetNextState then compares the
 * recorded opening with the present. Zones only decide when the offer may open: its duration runs
 * from the opening and can outlast the zone. The record is only read here, so the caller has to
 * store the new state.
 */
#include "activities/families/PeriodOffer.h"

#include <algorithm>

#include "app/AppStateManager.h"

namespace activities {

using core::DateTime;
using Row = StartAtZoneForPeriodActivityTableData;

namespace {

double Seconds(int days, int hours, int minutes) { return TimeBundle{days, hours, minutes}.TotalSeconds(); }

// Without a length of the loop, or an anchor, its zones don't count.
ZoneLoop TimesOf(const Row& row, int day) {
  // Min belongs to the range and Max doesn't: 0 to 7 covers days 0 to 6, and day 7 needs another
  // entry. Where ranges overlap, the first one wins.
  const auto length = std::ranges::find_if(
      row.LoopDays, [=](const Row::LoopOfDay& loop) { return loop.Min <= day && day < loop.Max; });
  ZoneLoop times;
  // The end() test must come first, as the length is dereferenced after it. The empty result has
  // no zones, which MayOpen takes as no limit rather than as closed.
  if (length == row.LoopDays.end() || length->Value < 1 || !DateTime::TryParse(row.Anchor, times.Anchor))
    return {};
  times.LoopSeconds = length->Value * 86400.0;
  for (const Row::Zone& zone : row.ZonesSyntax) {
    // A zone starting at 1 day 12 hours and lasting 1 day becomes 129600 to 216000 seconds.
    const double start = Seconds(zone.StartDays, zone.StartHours, zone.StartMinutes);
    times.Zones.push_back({0, start, start + Seconds(zone.Days, zone.Hours, zone.Minutes)});
  }
  return times;
}

}  // namespace

std::optional<StartAtZoneForPeriodInfo> StartAtZoneForPeriodInfo::Create(int rowId, int day) {
  const Row* row = config::GameTable::StartAtZoneForPeriodActivityTableAsset.Lookup(rowId);
  // An offer with no duration would be over in the moment it opens.
  if (!row || row->Duration.TotalSeconds() <= 0) return {};
  return StartAtZoneForPeriodInfo{.Times = TimesOf(*row, day),
                                  .Duration = row->Duration.TotalSeconds(),
                                  .SettleTime = row->SettleTime * 60.0,
                                  .OpenLevel = row->OpenLevel,
                                  .ActiveDay = row->ActivityDays,
                                  .ProvideCount = row->ProvideCount,
                                  .Switch = row->Switch,
                                  .EarlyEnd = row->EarlyEnd};
}

double StartAtZoneForPeriodInfo::GetRemainTimeInSeconds(const ActivityRecord& record,
                                                        const DateTime& now) const {
  const DateTime start = record.OpenTime();
  return start == DateTime() ? -1 : Duration - (now - start).TotalSeconds();
}

bool StartAtZoneForPeriodInfo::MayOpen(const ActivityRecord& record, const DateTime& now) const {
  if (ProvideCount > 0 && record.ReadyCount() >= ProvideCount) return false;
  if (Times.Zones.empty()) return true;
  const LoopZone zone = Times.GetZone(now);
  // The zone of the last opening is used up. An offer that outlasts its zone may still open again
  // in the next, since its opening lies in the earlier one.
  if (zone.IsNull() || zone.IsEqualWith(Times.GetZone(record.OpenTime()))) return false;
  // With EarlyEnd the zone in which it was last left is used up too, even if it had opened in the
  // one before.
  return !EarlyEnd || !zone.IsEqualWith(Times.GetZone(record.LastLeaveTime()));
}

ActivityState StartAtZoneForPeriodInfo::GetNextState(const ActivityRecord& record, const DateTime& now,
                                                     ActivitySettleState& settleState) const {
  using enum ActivityState;
  const ActivityState atEnd = app::AppStateManager::Instance().IsMainState() ? SETTLE : WAIT_SETTLE;
  const double remain = GetRemainTimeInSeconds(record, now);
  switch (record.State()) {
    case ON:
      settleState = ActivitySettleState::None;
      if (remain > 0) return ON;
      // With a SettleTime of 600 seconds, an end noticed 200 seconds late is Valuable and one
      // noticed 700 seconds late Formalistic. Without a SettleTime it stays None.
      if (SettleTime > 0)
        settleState = -remain > SettleTime ? ActivitySettleState::Formalistic : ActivitySettleState::Valuable;
      return atEnd;
    // The settle state isn't touched while waiting, so what was judged at the end still holds when
    // it is shown.
    case WAIT_SETTLE:
      return atEnd;
    case SETTLE:
      return OFF;
    default:
      settleState = ActivitySettleState::None;
      return MayOpen(record, now) ? ON : OFF;
  }
}

}  // namespace activities
