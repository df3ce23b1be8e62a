#pragma once
// Seconds, days and weeks of the game's timed features.
//
// Three clocks: the device's own (DateTime::Now), the same in UTC, and the app time, which the game server
// corrects. What must not be fooled by a changed device clock uses the app time.
#include <cstdint>
#include <string>
#include <string_view>

#include "core/time/DateTime.h"

namespace core::TimeUtils {

inline constexpr int Week2Second = 604800;
inline constexpr int Day2Second = 86400;
inline constexpr int Hour2Second = 3600;
inline constexpr int HalfHour2Second = 1800;
inline constexpr int Hour2Minute = 60;
inline constexpr int Minute2Second = 60;
inline constexpr int Day2Hour = 24;
inline constexpr int Day2Minute = 1440;
inline constexpr uint32_t DAY_PER_YEAR = 365;
inline constexpr uint32_t DAY_PER_MONTH = 30;
inline constexpr int DAY_PER_WEEK = 7;

// --- since 1970 ---
inline constexpr DateTime DateTime_1970_01_01 = DateTime::UnixEpoch();
int64_t GetTotalMillisecondsSince1970UTC();  // Unix time of the device
int64_t GetTotalSecondsSince1970UTC();
// By the device's local clock, from 08:00 on: Unix time only in a zone eight hours east of Greenwich.
double GetTotalSecondsSince1970();
double GetTotalSecondsSince1970(const DateTime& date);
DateTime GetDateTimeSince1970(double seconds);
int GetTotalSecondsFromAppTime();
int GetTotalSecondsFromTargetTime(const DateTime& targetTime);
int GetTimeZone();  // seconds east of Greenwich
int64_t DateTimeToTimestamp(const DateTime& datetime);

// --- seconds between moments; what is past is negative ---
double GetRemainTime(const DateTime& endTime);
double GetRemainTime2tomorrow();  // until the next local day

// --- calendar days ---
// Days from the one date to the other; times of day don't count. -1 from a later year to an earlier one, and
// whole years in between count 365 days.
int GetDiffTotalDays(const DateTime& currentTime, const DateTime& firstTime);
int GetDiffTotalDaysToNow(const DateTime& firstTime);
int GetDiffTotalDaysToAppTime(const DateTime& firstTime);
bool IsSameDayAboutNow(const DateTime& time);
bool IsSameDayAboutNow(std::string_view str);  // these take a text of DateTime::ToString; false for another
bool IsSameDayAboutAppTime(std::string_view str);
bool IsPreDayAboutNow(std::string_view str);  // names yesterday

// --- conversions ---
DateTime GetLocalTime(uint32_t timeStamp);  // by the zone's offset of 1970

// --- the game doesn't call these yet ---
TimeSpan GetTimeSpanSince1970();
int GetNativeWeekSince1970();  // weeks begin on Monday, local time
inline double GetRemainDoubleTime(const DateTime& endTime) { return GetRemainTime(endTime); }
double GetDiffTotalSeconds(const DateTime& oldTime, const DateTime& newTime);
int GetDiffTotalMinutes(const DateTime& oldTime, const DateTime& newTime);
double GetDiffTotalSecondsToNow(const DateTime& firstTime);
int GetSeconds2Days(double seconds);  // begun days: one second is one day
int GetPassDaysFromSeconds(double seconds, const DateTime& anchorTime);
int JudgeTwoTimeStr(std::string_view str1, std::string_view str2);  // -1, 0 or 1, as the first is earlier
DateTime GetAppTimeToday();
DateTime GetWeekOneDateTime(bool bIsLastWeek = false);  // the Monday of this local week, or of the last
// True once in every new day; keeps the moment then.
bool CheckIsInNewDay(DateTime& lastOpenTime);
// True when a Monday has come since. Keeps the moment only where there was none: the caller stores the next.
bool CheckIsInNewWeek(std::string& lastOpenTime);
DateTime ConvertUtcToLocalTime(const DateTime& utc0Time);  // throws std::invalid_argument unless it is UTC
// yyyyMMdd, with or without HH, HHmm or HHmmss behind it. Another text gives 1970-01-01; a date that doesn't
// exist throws std::out_of_range.
DateTime ConvertStringToDateTime(std::string_view dateString);
bool CheckInputValue(std::string_view value);  // 8 to 14 digits

}  // namespace core::TimeUtils
