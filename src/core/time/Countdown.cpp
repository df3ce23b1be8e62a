/*
 * Turns numbers of seconds into short texts. Countdowns first round up to whole seconds, then go
 * through GetTimeStr for clock-like texts or, once days or hours are to be named, through a text
 * of GameServices with the numbers filled in. The texts for the past take whole seconds, keep only
 * the largest units and have fixed words.
 */
#include "core/time/Countdown.h"

#include <algorithm>
#include <cmath>

#include "core/GameServices.h"
#include "core/time/TimeUtils.h"
#include "core/utils/Numbers.h"
#include "engine/base/Format.h"

namespace core::TimeUtils {
namespace {

using engine::Format;

constexpr int kDaysAndHoursText = 953001, kDaysText = 953002, kHoursText = 953004;  // "2d 5h", "2 days", "5h"

struct Parts {
  int64_t days, hours, minutes, seconds;
};

// Each unit is taken from what the larger one left over: 93784 gives 1 day, 2 hours, 3 minutes and
// 4 seconds.
Parts Split(int64_t seconds) {
  return {seconds / Day2Second, seconds % Day2Second / Hour2Second, seconds % Hour2Second / Minute2Second,
          seconds % Minute2Second};
}

}  // namespace

// Rounding up keeps a countdown from showing zero too early: with 0.2 s left it still says 1.
int ConvertTotalSecondsToInt(double totalSeconds) { return Utils::ToInt(std::ceil(totalSeconds)); }

std::string GetFormatCountDownStr(double totalSeconds) {
  int left = ConvertTotalSecondsToInt(totalSeconds);
  if (left <= 0) return std::string(OverTimeStr);
  auto [days, hours, minutes, seconds] = Split(left);
  if (days == 0) return GetTimeStr(int(hours), int(minutes), int(seconds));
  // What is below an hour is dropped: 190800 s is 2 days and 5 hours, and so it stays up to 59
  // minutes more. Without full hours the text with days alone is chosen.
  return engine::FormatText(GameServices::Current().Text(hours > 0 ? kDaysAndHoursText : kDaysText), days,
                            hours);
}

std::string GetShortCountDownStr(double totalSeconds) {
  // Hours aren't carried into days: 90000 s gives 25. Rounding comes first, so 3599.5 s already
  // counts as an hour.
  const int left = ConvertTotalSecondsToInt(totalSeconds), hours = int(left / Hour2Second);
  if (hours < 1) return GetCountDownStrAs_MS(totalSeconds);
  return engine::FormatText(GameServices::Current().Text(kHoursText), hours);
}

std::string GetCountDownStrAs_HMS(double totalSeconds, bool forceShowHour) {
  int left = ConvertTotalSecondsToInt(totalSeconds);
  // A negative time gives parts of zero or less, which GetTimeStr raises to 0.
  return GetTimeStr(left / 3600, left % 3600 / 60, left % 60, forceShowHour);
}

std::string GetCountDownStrAs_MS(double totalSeconds) {
  int left = ConvertTotalSecondsToInt(totalSeconds);
  // Passing 0 hours lets the minutes run past 59.
  return GetTimeStr(0, left / 60, left % 60);
}

std::string GetCountDownStrAs_FullHMS(double totalSeconds) {
  return GetCountDownStrAs_HMS(std::max(totalSeconds, 0.0), true);
}

std::string GetTimeStr(int hours, int minutes, int seconds, bool forceShowHour) {
  // Two digits are the least, not the most: 125 minutes are written in full.
  std::string text = Format("{:02}:{:02}", std::max(minutes, 0), std::max(seconds, 0));
  return hours > 0 || forceShowHour ? Format("{:02}:{}", std::max(hours, 0), text) : text;
}

std::string GetRemainTimeUntilClose(const DateTime& endTime, float& refreshInterval) {
  double left = GetRemainTime(endTime);
  refreshInterval = left > Day2Second ? float(std::fmod(left, Day2Second)) : 1;
  return GetFormatCountDownStr(left);
}

std::string GetRemainTimeUntilClose(std::string_view endTime, float& refreshInterval) {
  return GetRemainTimeUntilClose(ConvertStringToDateTime(endTime), refreshInterval);
}

std::string GetRemainTimeUntilClose(std::string_view endTime, float& refreshInterval, double& remainSeconds) {
  DateTime end = ConvertStringToDateTime(endTime);
  // Not held at zero: it turns negative once the end has passed, while the text stays at
  // OverTimeStr.
  remainSeconds = GetRemainTime(end);
  return GetRemainTimeUntilClose(end, refreshInterval);
}

std::string GetHourAndMinuteStr(int minutes, bool hasTrim) {
  std::string_view blank = hasTrim ? " " : "";
  std::string text;
  // A part that is zero is left out: 45 gives "45m", and 0 an empty text.
  if (int hours = minutes / 60) text += Format("{}{}h ", hours, blank);
  if (int rest = minutes % 60) text += Format("{}{}m", rest, blank);
  return text;
}

std::string GetPassedTwoNumberStr(int64_t passed) {
  if (passed < 1) return {};
  auto [days, hours, minutes, seconds] = Split(passed);
  // The largest unit that isn't zero picks the line, and only the next one goes with it: 3725
  // gives "1 h 2 m  ago" without its 5 seconds.
  if (days > 0) return Format("{} d {} h  ago", days, hours);
  if (hours > 0) return Format("{} h {} m  ago", hours, minutes);
  if (minutes > 0) return Format("{} min {} sec  ago", minutes, seconds);
  return Format("{} sec  ago", seconds);
}

std::string GetPassedNumberStr(int64_t passed) {
  if (passed < 1) return {};
  auto [days, hours, minutes, seconds] = Split(passed);
  if (days > 0) return Format("{} days  ago", days);
  if (hours > 0) return Format("{} hours  ago", hours);
  if (minutes > 0) return Format("{} mins  ago", minutes);
  return Format("{} sec  ago", seconds);
}

std::string FormatTime(uint32_t timeSec) {
  // Hours are the largest unit here, so 90061 gives 25 hours, 1 minute and 1 second.
  uint32_t hours = timeSec / 3600, minutes = timeSec % 3600 / 60, seconds = timeSec % 60;
  return hours > 0 ? Format("{0}时{1}分{2}秒", hours, minutes, seconds)
                   : Format("{0}分{1}秒", minutes, seconds);
}

std::string FormatDateTime(uint32_t timeSec) { return GetLocalTime(timeSec).ToString("yyyy-MM-dd HH:mm:ss"); }

}  // namespace core::TimeUtils
