#pragma once
// Texts of times to come and times gone by: "05:09", "01:02:03", "2d 5h", "3 mins  ago".
#include <cstdint>
#include <string>
#include <string_view>

#include "core/time/DateTime.h"

namespace core::TimeUtils {

inline constexpr std::string_view OverTimeStr = "00:00";  // a countdown that has ended

// --- countdowns; begun seconds count ---
int ConvertTotalSecondsToInt(double totalSeconds);
// Minutes and seconds, from an hour on hours too, from a day on days and hours.
std::string GetFormatCountDownStr(double totalSeconds);
std::string GetShortCountDownStr(double totalSeconds);  // "21h"; in the last hour "17:04"
std::string GetCountDownStrAs_HMS(double totalSeconds, bool forceShowHour = false);
std::string GetCountDownStrAs_MS(double totalSeconds);       // "125:05"
std::string GetCountDownStrAs_FullHMS(double totalSeconds);  // "100:00:00"
std::string GetTimeStr(int hours, int minutes, int seconds, bool forceShowHour = false);

// --- durations and the past ---
std::string FormatDateTime(uint32_t timeSec);  // "2024-03-15 10:30:45", of a Unix time

// --- the game doesn't call these yet ---
// The countdown to a moment, by the device's clock, and the seconds after which its text changes next, if
// less than a day is left.
std::string GetRemainTimeUntilClose(const DateTime& endTime, float& refreshInterval);
std::string GetRemainTimeUntilClose(std::string_view endTime, float& refreshInterval);  // "yyyyMMddHHmm"
std::string GetRemainTimeUntilClose(std::string_view endTime, float& refreshInterval, double& remainSeconds);
std::string GetHourAndMinuteStr(int minutes, bool hasTrim);  // "2h 5m"; with blanks "2 h 5 m"
std::string GetPassedTwoNumberStr(int64_t seconds);          // "1 h 2 m  ago"; empty below a second
std::string GetPassedNumberStr(int64_t seconds);             // "2 days  ago"; empty below a second
std::string FormatTime(uint32_t timeSec);                    // "1时2分5秒"

}  // namespace core::TimeUtils
