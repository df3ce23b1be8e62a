#pragma once
// A calendar date and time of day, exact to 100 nanoseconds. Differences and comparisons take the calendar
// values as they stand, whatever their kinds.
#include <compare>
#include <cstdint>
#include <string>
#include <string_view>

namespace core {

struct TimeSpan {
  int64_t ticks = 0;  // of 100 nanoseconds
  static TimeSpan FromSeconds(double seconds) { return {int64_t(seconds * 1e7)}; }
  double TotalSeconds() const { return double(ticks) / 1e7; }
  double TotalMinutes() const { return TotalSeconds() / 60; }
  double TotalHours() const { return TotalSeconds() / 3600; }
  double TotalDays() const { return TotalSeconds() / 86400; }
  auto operator<=>(const TimeSpan&) const = default;
};

enum class DateTimeKind : uint8_t { Unspecified, Utc, Local };

class DateTime {
 public:
  constexpr DateTime() = default;  // MinValue: stands for "never"
  // Throws std::out_of_range when there is no such moment.
  DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0,
           DateTimeKind kind = DateTimeKind::Unspecified);
  static DateTime FromTicks(int64_t ticks, DateTimeKind kind = DateTimeKind::Unspecified);
  static DateTime MinValue() { return {}; }  // 0001-01-01
  static constexpr DateTime UnixEpoch() {    // 1970-01-01, UTC
    DateTime time;
    time.m_ticks = 621'355'968'000'000'000;
    time.m_kind = DateTimeKind::Utc;
    return time;
  }
  static DateTime Now();  // the device's clock, in its own time zone
  static DateTime UtcNow();

  int Year() const;
  int Month() const;  // from 1
  int Day() const;    // from 1
  int Hour() const { return int(m_ticks / kTicksPerHour % 24); }
  int Minute() const { return int(m_ticks / (kTicksPerHour / 60) % 60); }
  int Second() const { return int(m_ticks / (kTicksPerHour / 3600) % 60); }
  int DayOfWeek() const { return int((m_ticks / (24 * kTicksPerHour) + 1) % 7); }  // Sunday 0 to Saturday 6
  int DayOfYear() const;                                                           // from 1
  int64_t Ticks() const { return m_ticks; }                                        // since MinValue
  DateTimeKind Kind() const { return m_kind; }

  DateTime Date() const;  // the same day at 00:00
  bool IsSameDay(const DateTime& other) const { return Date() == other.Date(); }
  DateTime AddSeconds(double seconds) const { return *this + TimeSpan::FromSeconds(seconds); }
  DateTime AddDays(int days) const { return *this + TimeSpan{days * 24 * kTicksPerHour}; }
  DateTime ToLocalTime() const;      // of a UTC value
  DateTime ToUniversalTime() const;  // of a local value

  friend TimeSpan operator-(const DateTime& a, const DateTime& b) { return {a.m_ticks - b.m_ticks}; }
  friend DateTime operator+(const DateTime& a, TimeSpan b) {
    return FromTicks(a.m_ticks + b.ticks, a.m_kind);
  }
  friend DateTime operator-(const DateTime& a, TimeSpan b) {
    return FromTicks(a.m_ticks - b.ticks, a.m_kind);
  }
  bool operator==(const DateTime& other) const { return m_ticks == other.m_ticks; }
  auto operator<=>(const DateTime& other) const { return m_ticks <=> other.m_ticks; }

  std::string ToString() const;                          // "3/15/2024 10:30:45 AM"
  std::string ToString(std::string_view pattern) const;  // "yyyy-MM-dd HH:mm:ss.fff"
  // Reads what ToString writes, and 2024-03-15 or 2024/03/15 with or without 10:30, 10:30:45 or 10:30:45.123 behind it;
  // with a zone at its end, +01:00, as this device's clock says it. False, and `out` as it was, for anything else.
  static bool TryParse(std::string_view text, DateTime& out);

 private:
  static constexpr int64_t kTicksPerHour = 36'000'000'000;
  int64_t m_ticks = 0;
  DateTimeKind m_kind = DateTimeKind::Unspecified;
};

// Stops the device's clock at this moment for as long as it lives. For tests.
class StoppedClock {
 public:
  explicit StoppedClock(const DateTime& utc);
  ~StoppedClock();
  StoppedClock(const StoppedClock&) = delete;
  StoppedClock& operator=(const StoppedClock&) = delete;

 private:
  int64_t m_before;
};

}  // namespace core
