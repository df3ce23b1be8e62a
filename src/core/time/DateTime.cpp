/*
 * Keeps a moment as one count of 100-nanosecond ticks since 0001-01-01 and works out the calendar
 * fields from it on request. The constructor from fields and FromTicks check the range, and the
 * arithmetic operators go through FromTicks, so a sum outside the years 1 to 9999 throws. The kind
 * doesn't change the count; it decides what the zone conversions and the letter K do. Now is built
 * on UtcNow, so a StoppedClock holds both.
 */
#include "core/time/DateTime.h"

#include <atomic>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <ctime>
#include <stdexcept>

namespace core {
namespace {

using std::chrono::days;
using std::chrono::sys_days;
using std::chrono::year_month_day;

constexpr int64_t kTicksPerSecond = 10'000'000;
constexpr int64_t kTicksPerDay = 86400 * kTicksPerSecond;
constexpr int kEpochDay = 719'162;                       // days from 0001-01-01 to 1970-01-01
constexpr int64_t kMaxTicks = 3'652'059 * kTicksPerDay;  // 10000-01-01

// Negative while the clock runs; a real moment has 0 ticks or more.
std::atomic<int64_t> s_stopped = -1;  // ticks of the stopped clock

// Ticks are never negative, so the division rounds down to the start of the day. Days before 1970
// come out negative, which sys_days accepts.
year_month_day Calendar(int64_t ticks) { return sys_days(days(ticks / kTicksPerDay - kEpochDay)); }

// Reads the calendar values as if they were UTC, whatever the kind; ToUniversalTime relies on this
// for local values.
std::time_t UnixSeconds(const DateTime& time) {
  return (time.Ticks() - kEpochDay * kTicksPerDay) / kTicksPerSecond;
}

// Seconds east of Greenwich, then.
long ZoneOffset(std::time_t utc) {
  // The offset holds for that very moment, summer time included. If the C library can't convert
  // it, the time is taken as UTC.
  std::tm local{};
  return localtime_r(&utc, &local) ? local.tm_gmtoff : 0;
}

}  // namespace

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, DateTimeKind kind)
    : m_kind(kind) {
  year_month_day date{std::chrono::year(year), std::chrono::month(unsigned(month)),
                      std::chrono::day(unsigned(day))};
  // ok() alone would let the year 0 or 10000 through, which the tick range doesn't cover.
  if (!date.ok() || year < 1 || year > 9999 || hour < 0 || hour > 23 || minute < 0 || minute > 59 ||
      second < 0 || second > 59) {
    throw std::out_of_range("there is no such date or time of day");
  }
  int64_t dayNumber = sys_days(date).time_since_epoch().count() + kEpochDay;
  m_ticks = dayNumber * kTicksPerDay + (hour * 3600 + minute * 60 + second) * kTicksPerSecond;
}

DateTime DateTime::FromTicks(int64_t ticks, DateTimeKind kind) {
  if (ticks < 0 || ticks >= kMaxTicks) throw std::out_of_range("a moment outside the years 1 to 9999");
  DateTime time;
  time.m_ticks = ticks;
  time.m_kind = kind;
  return time;
}

DateTime DateTime::Now() { return UtcNow().ToLocalTime(); }

DateTime DateTime::UtcNow() {
  // Now passes through here too, so a stopped clock also gives a steady local time.
  if (int64_t stopped = s_stopped; stopped >= 0) return FromTicks(stopped, DateTimeKind::Utc);
  using Ticks = std::chrono::duration<int64_t, std::ratio<1, kTicksPerSecond>>;
  auto now = std::chrono::system_clock::now().time_since_epoch();
  return UnixEpoch() + TimeSpan{std::chrono::duration_cast<Ticks>(now).count()};
}

int DateTime::Year() const { return int(Calendar(m_ticks).year()); }
int DateTime::Month() const { return int(unsigned(Calendar(m_ticks).month())); }
int DateTime::Day() const { return int(unsigned(Calendar(m_ticks).day())); }
// January 1 is 0 days from itself, hence the 1: February 1 gives 31 + 1 = 32.
int DateTime::DayOfYear() const { return int((*this - DateTime(Year(), 1, 1)).ticks / kTicksPerDay) + 1; }
DateTime DateTime::Date() const { return FromTicks(m_ticks - m_ticks % kTicksPerDay, m_kind); }

DateTime DateTime::ToLocalTime() const {
  // An Unspecified value is treated as UTC here, but as local in ToUniversalTime.
  if (m_kind == DateTimeKind::Local) return *this;
  return FromTicks(m_ticks + ZoneOffset(UnixSeconds(*this)) * kTicksPerSecond, DateTimeKind::Local);
}

DateTime DateTime::ToUniversalTime() const {
  if (m_kind == DateTimeKind::Utc) return *this;
  // Takes the local fields apart as if they were UTC, then lets mktime read them as local time.
  // The difference is the zone's shift: eight hours east of Greenwich it is -28800 s. Adding only
  // this difference keeps the ticks below a second.
  std::time_t local = UnixSeconds(*this);
  std::tm fields{};
  gmtime_r(&local, &fields);
  // -1 makes mktime find out itself whether summer time applies.
  fields.tm_isdst = -1;
  std::time_t utc = std::mktime(&fields);
  return FromTicks(m_ticks + (utc - local) * kTicksPerSecond, DateTimeKind::Utc);
}

std::string DateTime::ToString() const { return ToString("M/d/yyyy h:mm:ss tt"); }

std::string DateTime::ToString(std::string_view pattern) const {
  std::string text;
  auto number = [&](int value, size_t digits) {
    std::string written = std::to_string(value);
    text.append(digits > written.size() ? digits - written.size() : 0, '0').append(written);
  };
  for (size_t at = 0, count; at < pattern.size(); at += count) {
    char letter = pattern[at];
    // The length of the run of equal letters; a run at the end of the pattern finds no other
    // letter, so the pattern's size bounds it.
    count = std::min(pattern.find_first_not_of(letter, at), pattern.size()) - at;
    switch (letter) {
      case 'y':
        number(count == 2 ? Year() % 100 : Year(), count);
        break;
      case 'M':
        number(Month(), count);
        break;
      case 'd':
        number(Day(), count);
        break;
      case 'H':
        number(Hour(), count);
        break;
      case 'h':
        // Maps 0 to 12 and 13 to 1, as a twelve-hour clock shows them.
        number((Hour() + 11) % 12 + 1, count);
        break;
      case 'm':
        number(Minute(), count);
        break;
      case 's':
        number(Second(), count);
        break;
      case 'f':
        // The added 10'000'000 keeps leading zeros, and substr drops its 1: 123000 ticks become
        // "10123000", of which "fff" shows "012". Digits are cut, not rounded.
        text += std::to_string(10'000'000 + m_ticks % kTicksPerSecond).substr(1, count);
        break;
      case 'K':  // Z, +08:00, or nothing when it isn't known
        if (m_kind == DateTimeKind::Utc) text += 'Z';
        if (m_kind == DateTimeKind::Local) {
          const int64_t minutes = (*this - ToUniversalTime()).ticks / (kTicksPerHour / 60);
          text += minutes < 0 ? '-' : '+';
          number(int(std::abs(minutes)) / 60, 2), text += ':', number(int(std::abs(minutes)) % 60, 2);
        }
        break;
      case 't':
        text += std::string_view(Hour() < 12 ? "AM" : "PM").substr(0, count);
        break;
      default:
        // Other characters are copied. There is no escape, so a plain word in a pattern loses the
        // letters handled above.
        text += pattern.substr(at, count);
    }
  }
  return text;
}

bool DateTime::TryParse(std::string_view text, DateTime& out) {
  int year = 0, month = 0, day = 0, hour = 0, minute = 0, second = 0, read = 0;
  double fraction = 0;
  char half[2] = {}, side[2] = {};  // A or P; + or -
  int zoneHours = 0, zoneMinutes = 0;
  std::string copy(text);
  const char* at = copy.c_str();
  // %n stores its count only when everything before it matched, so read > 0 means a full match.
  // Otherwise `at` stays put, and the next pattern tries the same place.
  auto scan = [&](auto&&... pattern) {
    read = 0;
    int found = std::sscanf(at, pattern...);
    at += read;
    return found > 0 && read > 0;
  };
  // The order matters: year first with slashes would read 03/15/2024 as year 3, month 15, day 20.
  // Month first can't swallow 2024/03/15, as it stops after two digits.
  if (!scan("%4d-%2d-%2d%n", &year, &month, &day, &read) &&
      !scan("%2d/%2d/%4d%n", &month, &day, &year, &read) &&
      !scan("%4d/%2d/%2d%n", &year, &month, &day, &read)) {
    return false;
  }
  if (*at == 'T') ++at;
  if (scan(" %2d:%2d%n", &hour, &minute, &read) && scan(":%2d%n", &second, &read) && *at == '.') {
    if (!scan("%lf%n", &fraction, &read)) return false;
  }
  if (scan(" %1[AP]M%n", half, &read)) {
    if (hour < 1 || hour > 12) return false;
    // 12 AM becomes 0, 12 PM stays 12, and 3 PM becomes 15.
    hour = hour % 12 + (half[0] == 'P' ? 12 : 0);
  }
  if (*at == 'Z') ++at;
  const bool hasZone = scan("%1[+-]%2d:%2d%n", side, &zoneHours, &zoneMinutes, &read);
  while (*at == ' ') ++at;
  if (*at) return false;
  // Fields such as month 13 fit the patterns and fail only here, by exception. `out` is assigned
  // last, so it is untouched then.
  try {
    const DateTime time =
        DateTime(year, month, day, hour, minute, second) + TimeSpan{std::llround(fraction * 1e7)};
    const int64_t east = (zoneHours * 60 + zoneMinutes) * (side[0] == '-' ? -1 : 1);
    // East of Greenwich clocks are ahead, so the offset is taken off: 10:30+01:00 is 09:30 UTC.
    const int64_t utc = time.Ticks() - east * (kTicksPerHour / 60);
    out = hasZone ? FromTicks(utc, DateTimeKind::Utc).ToLocalTime() : time;
    return true;
  } catch (const std::out_of_range&) {
    return false;
  }
}

// Keeps what was set before, so clocks can be nested if they end in reverse order: the inner one
// brings back the outer one's moment.
StoppedClock::StoppedClock(const DateTime& utc) : m_before(s_stopped.exchange(utc.Ticks())) {}
StoppedClock::~StoppedClock() { s_stopped = m_before; }

}  // namespace core
