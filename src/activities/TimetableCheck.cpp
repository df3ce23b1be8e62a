#include "activities/TimetableCheck.h"

#include <algorithm>

#include "activities/ActivityStateControl.h"
#include "engine/base/Format.h"

namespace activities {
namespace {

using core::DateTime;
using Info = TimeActivityControlInfo;

constexpr double kDay = 86400;
constexpr int kYears = 2;  // long enough for whatever repeats

TimeActivityControlZone ZoneAt(const DateTime& time, const Info& info) {
  return GetActivityStateControl(info.OpenType)->GetControlZone(time, info);
}

// All its starts in two years. One shorter than an hour may be passed over.
std::vector<DateTime> StartsOf(const Info& info) {
  std::vector<DateTime> starts;
  const double step = std::min(info.DurationSeconds() / 2, kDay / 2);
  if (step < kDay / 48) return starts;
  const DateTime end = info.AnchorTime.AddSeconds(kYears * 366 * kDay);
  for (DateTime time = info.AnchorTime.AddSeconds(1); time < end; time = time.AddSeconds(step)) {
    const auto zone = ZoneAt(time, info);
    if (!zone.IsInvalid() && (starts.empty() || starts.back() != zone.StartTime))
      starts.push_back(zone.StartTime);
  }
  return starts;
}

bool BeginsInside(const Info& later, const Info& earlier) {
  return std::ranges::any_of(StartsOf(later), [&](const DateTime& start) {
    return !ZoneAt(start.AddSeconds(1), earlier).IsInvalid();
  });
}

bool IsOfCalendar(const Info& info) { return info.OpenType <= TimeActivityOpenType::enNormalYear; }

}  // namespace

std::vector<std::string> FindTimetableMistakes() {
  std::vector<std::string> mistakes;
  std::vector<Info> infos;
  for (const auto& row : config::GameTable::TimeActivityControllerTableAsset.Rows()) {
    const auto info = Info::Create(row.ActivityID, row.ID);
    if (!info || !GetActivityStateControl(info->OpenType)) {
      mistakes.push_back(engine::Format("row {} has no time in TimeActivityOpenConfigTable", row.ID));
      continue;
    }
    for (const Info& other : infos) {
      if (other.ActivityID != info->ActivityID || !IsOfCalendar(*info) || !IsOfCalendar(other)) continue;
      if (BeginsInside(*info, other) || BeginsInside(other, *info))
        mistakes.push_back(
            engine::Format("rows {} and {} of one event overlap", other.ControlID, info->ControlID));
    }
    infos.push_back(*info);
  }
  return mistakes;
}

}  // namespace activities
