/*
 * Answers questions about moments: seconds since 1970, whether two fall on one day, how many days
 * or weeks lie between them. Two clocks feed it, the device's through DateTime::Now or UtcNow and
 * the game's through AppTime of GameServices, and they needn't agree, so results from one
 * shouldn't be mixed with the other's. Differences use calendar values as they stand, so both
 * sides must be in the same zone.
 */
#include "core/time/TimeUtils.h"

#include <algorithm>
#include <stdexcept>

#include "core/GameServices.h"
#include "core/utils/Numbers.h"

namespace core::TimeUtils {
namespace {

constexpr int64_t kTicksPerSecond = 10'000'000;

// The start of Unix time as a clock eight hours ahead of UTC shows it. Taken from the device's
// local time, it yields Unix time on a device in such a zone.
DateTime BaseAtEight() { return DateTime(1970, 1, 1, 8); }
DateTime AppTime() { return GameServices::Current().AppTime(); }

// Monday 1 to Sunday 7
int WeekdayNumber(const DateTime& time) { return (time.DayOfWeek() + 6) % 7 + 1; }

// Text that can't be read is on no day at all. daysLater moves the text's day first, so 1 asks
// whether it was the day before `other`.
bool IsSameDay(std::string_view text, const DateTime& other, int daysLater = 0) {
  DateTime time;
  return DateTime::TryParse(text, time) && time.AddDays(daysLater).IsSameDay(other);
}

}  // namespace

int64_t GetTotalMillisecondsSince1970UTC() {
  return Utils::RoundToLong(double((DateTime::UtcNow() - DateTime_1970_01_01).ticks) / 10'000);
}

int64_t GetTotalSecondsSince1970UTC() {
  // Rounds, where DateTimeToTimestamp cuts: 1700 ms after the start of 1970 is 2 here and 1 there.
  return Utils::RoundToLong(double(GetTotalMillisecondsSince1970UTC()) * 0.001);
}

TimeSpan GetTimeSpanSince1970() { return DateTime::Now() - BaseAtEight(); }
double GetTotalSecondsSince1970() { return GetTimeSpanSince1970().TotalSeconds(); }
// Doesn't convert zones: a local value gives seconds of the local calendar.
double GetTotalSecondsSince1970(const DateTime& date) { return (date - DateTime_1970_01_01).TotalSeconds(); }
DateTime GetDateTimeSince1970(double seconds) { return DateTime_1970_01_01.AddSeconds(seconds); }
int GetTotalSecondsFromAppTime() { return GetTotalSecondsFromTargetTime(AppTime()); }

int GetTotalSecondsFromTargetTime(const DateTime& targetTime) {
  return Utils::ToInt(GetTotalSecondsSince1970(targetTime));
}

int GetTimeZone() {
  DateTime utc = DateTime::UtcNow();
  // In seconds, not hours: 28800 for eight hours east. One reading of the clock serves both sides,
  // so no time passes between them.
  return int((utc.ToLocalTime() - utc).TotalSeconds());
}

int GetNativeWeekSince1970() {
  // January 5, 1970 was a Monday, so the number goes up at midnight from Sunday to Monday, local
  // time.
  return int((DateTime::Now() - DateTime(1970, 1, 5)).TotalSeconds() / Week2Second);
}

int64_t DateTimeToTimestamp(const DateTime& datetime) {
  return (datetime - DateTime_1970_01_01).ticks / kTicksPerSecond;
}

double GetRemainTime(const DateTime& endTime) { return (endTime - DateTime::Now()).TotalSeconds(); }

double GetDiffTotalSeconds(const DateTime& oldTime, const DateTime& newTime) {
  return (newTime - oldTime).TotalSeconds();
}

int GetDiffTotalMinutes(const DateTime& oldTime, const DateTime& newTime) {
  return Utils::ToInt((newTime - oldTime).TotalMinutes());
}

double GetDiffTotalSecondsToNow(const DateTime& firstTime) { return -GetRemainTime(firstTime); }
double GetRemainTime2tomorrow() { return GetRemainTime(DateTime::Now().Date().AddDays(1)); }
// A begun day counts in full: 86400 s is 1 day, 90000 s is 2.
int GetSeconds2Days(double seconds) { return int(std::ceil(float(seconds) / Day2Second)); }

int GetDiffTotalDays(const DateTime& currentTime, const DateTime& firstTime) {
  int years = currentTime.Year() - firstTime.Year();
  int days = currentTime.DayOfYear() - firstTime.DayOfYear();
  if (years == 0) return days;
  // Any earlier year gives -1, however far back, while an earlier day of the same year gives the
  // real negative difference.
  if (years < 0) return -1;
  // The length of the first year stands in for one of the 365s. From 2024-12-30 to 2025-01-02: 365
  // + 366 + (2 - 365) - 365 = 3.
  return years * 365 + DateTime(firstTime.Year(), 12, 31).DayOfYear() + days - 365;
}

int GetDiffTotalDaysToNow(const DateTime& firstTime) { return GetDiffTotalDays(DateTime::Now(), firstTime); }
int GetDiffTotalDaysToAppTime(const DateTime& firstTime) { return GetDiffTotalDays(AppTime(), firstTime); }

int GetPassDaysFromSeconds(double seconds, const DateTime& anchorTime) {
  // Below one second the time counts as not set, and the anchor isn't looked at.
  return seconds < 1 ? 0 : GetDiffTotalDays(GetDateTimeSince1970(seconds), anchorTime);
}

bool IsSameDayAboutNow(const DateTime& time) { return time.IsSameDay(DateTime::Now()); }
bool IsSameDayAboutNow(std::string_view str) { return IsSameDay(str, DateTime::Now()); }
bool IsSameDayAboutAppTime(std::string_view str) { return IsSameDay(str, AppTime()); }
bool IsPreDayAboutNow(std::string_view str) { return IsSameDay(str, DateTime::Now(), 1); }

int JudgeTwoTimeStr(std::string_view str1, std::string_view str2) {
  DateTime a, b;
  // 0 also stands for text that can't be read, so it doesn't prove the two equal.
  if (!DateTime::TryParse(str1, a) || !DateTime::TryParse(str2, b)) return 0;
  return a < b ? -1 : a > b ? 1 : 0;
}

DateTime GetAppTimeToday() { return AppTime().Date(); }

DateTime GetWeekOneDateTime(bool bIsLastWeek) {
  DateTime today = DateTime::Now().Date();
  // On a Wednesday, number 3, this goes back 2 days to Monday, or 9 for the week before.
  return today.AddDays(1 - WeekdayNumber(today) - (bIsLastWeek ? 7 : 0));
}

bool CheckIsInNewDay(DateTime& lastOpenTime) {
  DateTime now = DateTime::Now();
  bool isNew = lastOpenTime == DateTime::MinValue() || now.Year() > lastOpenTime.Year() ||
               now.Month() > lastOpenTime.Month() || now.Day() > lastOpenTime.Day();
  // Written only on a new day, so further calls on the same day return false and leave it alone.
  if (isNew) lastOpenTime = now;
  return isNew;
}

bool CheckIsInNewWeek(std::string& lastOpenTime) {
  DateTime now = DateTime::Now();
  // The only case that writes lastOpenTime. After a later true the caller must store the new time
  // itself, unlike with CheckIsInNewDay.
  if (lastOpenTime.empty()) {
    lastOpenTime = now.ToString();
    return true;
  }
  DateTime last;
  // Unreadable text counts as no new week. Otherwise a smaller weekday number shows that a Monday
  // has passed: Friday 5, then Monday 1.
  if (!DateTime::TryParse(lastOpenTime, last)) return false;
  // Somewhat less than a week, so that whoever opens the game at the same hour every Monday counts.
  return WeekdayNumber(now) < WeekdayNumber(last) || (now - last).TotalDays() >= 6.98;
}

DateTime GetLocalTime(uint32_t timeStamp) {
  return DateTime::UnixEpoch().ToLocalTime().AddSeconds(timeStamp);
}

DateTime ConvertUtcToLocalTime(const DateTime& utc0Time) {
  // ToLocalTime would return a Local value unchanged and take an Unspecified one for UTC, so both
  // are refused here.
  if (utc0Time.Kind() != DateTimeKind::Utc) {
    throw std::invalid_argument("输入时间必须是 UTC 时间 (utc0Time)");
  }
  return utc0Time.ToLocalTime();
}

DateTime ConvertStringToDateTime(std::string_view dateString) {
  // Too short, too long or not all digits: the start of 1970 is returned instead of an error.
  if (!CheckInputValue(dateString)) return DateTime_1970_01_01;
  auto part = [&](size_t at, size_t count) {
    // Parts beyond the end are 0, so "20240315" is midnight. stoi can't fail here, as
    // CheckInputValue let only digits through.
    return dateString.size() < at + count ? 0 : std::stoi(std::string(dateString.substr(at, count)));
  };
  // Digits that name no real date, such as month 13, still throw std::out_of_range.
  return DateTime(part(0, 4), part(4, 2), part(6, 2), part(8, 2), part(10, 2), part(12, 2),
                  DateTimeKind::Utc);
}

bool CheckInputValue(std::string_view value) {
  // Checks only the form: 8 digits for a date, up to 14 with hours, minutes and seconds.
  return value.size() >= 8 && value.size() <= 14 &&
         std::all_of(value.begin(), value.end(), [](char c) { return c >= '0' && c <= '9'; });
}

}  // namespace core::TimeUtils
