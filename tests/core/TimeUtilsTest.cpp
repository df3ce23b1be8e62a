/*
 * Pins down how dates are parsed, printed and compared and how countdowns are worded, in a process
 * set to a zone eight hours ahead of UTC. A StoppedClock fixes the current time, given in UTC, for
 * as long as it lives, and Utc turns a local wall time into what it takes. The fixture also
 * installs a game that supplies the texts for days and hours, and removes it and the zone
 * afterwards.
 */
#include "core/time/TimeUtils.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <ctime>
#include <stdexcept>

#include "core/GameServices.h"
#include "core/time/Countdown.h"
#include "core/time/DayRange.h"

namespace {

using core::DateTime;
using core::StoppedClock;
using namespace core::TimeUtils;

// The device stands in a zone eight hours east of Greenwich.
struct TimeUtilsTest : testing::Test {
  struct Game : core::WithoutGame {
    std::string Text(int id) override {
      // Any other id gets the plural pattern, which gives "1 day" for 1 and "2 days" for 2.
      return id == 953001 ? "{0}d {1}h" : id == 953004 ? "{0}h" : "{0} {0|day|days}";
    }
  } game;
  // POSIX counts zones westward, so "CST-8" means UTC+8. Without tzset the C library may go on
  // using the zone it read before.
  void SetUp() override { setenv("TZ", "CST-8", 1), tzset(), core::GameServices::SetCurrent(&game); }
  void TearDown() override { unsetenv("TZ"), tzset(), core::GameServices::SetCurrent(nullptr); }
  static DateTime At(const char* text) {
    DateTime time;
    EXPECT_TRUE(DateTime::TryParse(text, time)) << text;
    return time;
  }
  // Subtracting a constant is enough because this zone has no daylight saving.
  static DateTime Utc(const char* local) { return At(local).AddSeconds(-8 * 3600); }
};

TEST_F(TimeUtilsTest, DatesAreWrittenAndReadBack) {
  // A tick is a ten-millionth of a second, so this adds 0.1234567 s, which "fff" cuts to 123.
  DateTime time = DateTime(2024, 2, 29, 13, 5, 9) + core::TimeSpan{1'234'567};
  EXPECT_EQ(time.ToString(), "2/29/2024 1:05:09 PM");
  EXPECT_EQ(time.ToString("yyyy-MM-dd HH:mm:ss.fff"), "2024-02-29 13:05:09.123");
  // 31 days of January and 29 of February. The weekday below counts from Sunday as 0, so 4 is a
  // Thursday.
  EXPECT_EQ(time.DayOfYear(), 60);
  EXPECT_EQ(time.DayOfWeek(), 4);
  // A closing Z shifts nothing here, while the numeric offsets further down are converted to the
  // device's zone.
  for (const char* text :
       {"2/29/2024 1:05:09 PM", "2024-02-29 13:05:09", "2024-02-29T13:05:09Z", "2024/2/29 13:05:09"}) {
    EXPECT_EQ(At(text), DateTime(2024, 2, 29, 13, 5, 9)) << text;
  }
  EXPECT_EQ(At("12/1/2024 12:30 AM"), DateTime(2024, 12, 1, 0, 30));
  EXPECT_EQ(At("2024-02-29T13:05:09.1234567+08:00"), time) << "the zone that the device is in";
  EXPECT_EQ(At("2024-02-29 13:05:09.043").ToString("fff"), "043");
  // 20:00 at three and a half hours behind UTC is 23:30 UTC, and eight hours on it is 07:30 of the
  // next day, across the leap day.
  EXPECT_EQ(At("2024-02-29T20:00:00-03:30"), DateTime(2024, 3, 1, 7, 30));
  // Among these are a leap day in a common year, an hour of 25, an hour without minutes and a 13
  // with PM.
  for (const char* text :
       {"", "soon", "2023-02-29", "2024-01-01 25:00", "2024-01-01 10", "1/2/2024 13:00 PM"}) {
    EXPECT_FALSE(DateTime::TryParse(text, time)) << text;
  }
  EXPECT_THROW(DateTime(2023, 2, 29), std::out_of_range);
}

TEST_F(TimeUtilsTest, LocalTimeFollowsTheZone) {
  StoppedClock clock(DateTime(2024, 3, 15, 20, 0, 0));
  // 20:00 UTC is already 04:00 of the 16th here, so a mix-up of the two shows in the date as well.
  EXPECT_EQ(DateTime::Now(), DateTime(2024, 3, 16, 4, 0, 0));
  EXPECT_EQ(DateTime::Now().ToUniversalTime(), DateTime::UtcNow());
  EXPECT_EQ(GetTimeZone(), 28800);
  EXPECT_EQ(GetTotalSecondsSince1970UTC(), 1710532800);
  // The same number as above: seconds since 1970 name a moment and don't move with the zone.
  EXPECT_EQ(GetTotalSecondsSince1970(), 1710532800);
  EXPECT_EQ(GetLocalTime(1710532800), DateTime::Now());
  EXPECT_EQ(FormatDateTime(1710532800), "2024-03-16 04:00:00");
  EXPECT_EQ(GetRemainTime2tomorrow(), 20 * 3600);
  EXPECT_THROW(ConvertUtcToLocalTime(DateTime(2024, 1, 1)), std::invalid_argument);
}

// Midnights count, not spans of 24 hours, so two minutes across one make a day. Whole years
// between add their own length, as in 366 + 365 = 731. A current date in an earlier year gives a
// flat -1, but within one year the count goes truly negative: January to June 2024 is -(31 + 29 +
// 31 + 30 + 31) = -152.
TEST_F(TimeUtilsTest, DaysAreCountedByTheCalendar) {
  struct {
    const char *current, *first;
    int days;
  } cases[] = {
      {"2024-03-01 00:01", "2024-02-29 23:59", 1},
      {"2025-01-01", "2024-12-31", 1},
      {"2024-01-01", "2023-01-01", 365},
      {"2025-01-01", "2024-01-01", 366},
      {"2026-01-01", "2024-01-01", 731},
      {"2029-01-01", "2027-01-01", 730},
      {"2023-06-01", "2024-01-01", -1},
      {"2024-01-01", "2024-06-01", -152},
  };
  for (const auto& c : cases) EXPECT_EQ(GetDiffTotalDays(At(c.current), At(c.first)), c.days) << c.current;
}

TEST_F(TimeUtilsTest, ANewDayAndANewWeekAreNoticedOnce) {
  // From Monday 10:00 to the next Monday, 167 hours are not yet a new week, but 167 hours and 40
  // minutes are. On another weekday the calendar decides: Sunday to Monday is a new week after 23
  // hours, and New Year within a week is none.
  struct {
    const char *last, *now;
    bool newDay, newWeek;
  } cases[] = {
      {"2024-03-31 10:00", "2024-04-01 09:00", true, true},  // Sunday to Monday
      {"2024-04-01 10:00", "2024-04-01 23:00", false, false},
      {"2024-04-01 10:00", "2024-04-07 10:00", true, false},  // Monday to Sunday
      {"2024-04-01 10:00", "2024-04-08 09:00", true, false},  // to the next Monday, an hour earlier
      {"2024-04-01 10:00", "2024-04-08 09:40", true, true},
      {"2024-12-31 23:59", "2025-01-01 00:01", true, false},
  };
  for (const auto& c : cases) {
    StoppedClock clock(Utc(c.now));
    // The check moves its argument on to the current time, which is why asking again gives false.
    // The week check therefore starts from `last` once more.
    DateTime day = At(c.last);
    EXPECT_EQ(CheckIsInNewDay(day), c.newDay) << c.now;
    EXPECT_FALSE(CheckIsInNewDay(day)) << c.now;
    std::string week = At(c.last).ToString();
    EXPECT_EQ(CheckIsInNewWeek(week), c.newWeek) << c.now;
  }
  std::string never;
  EXPECT_TRUE(CheckIsInNewWeek(never));
  EXPECT_FALSE(CheckIsInNewWeek(never));
}

TEST_F(TimeUtilsTest, WeeksBeginOnMonday) {
  // The temporary clock lives until the end of the full expression, so it still stands when the
  // right side of the comma is evaluated. The 12th was a Monday, and a minute before it the number
  // is still 0.
  EXPECT_EQ((StoppedClock(Utc("1970-01-12 00:00")), GetNativeWeekSince1970()), 1);
  EXPECT_EQ((StoppedClock(Utc("1970-01-11 23:59")), GetNativeWeekSince1970()), 0);
  StoppedClock sunday(Utc("2024-05-19 10:00"));
  // A Sunday belongs to the week that began six days before it. With `true` the answer is the
  // Monday before that one.
  EXPECT_EQ(GetWeekOneDateTime(), DateTime(2024, 5, 13));
  EXPECT_EQ(GetWeekOneDateTime(true), DateTime(2024, 5, 6));
}

TEST_F(TimeUtilsTest, CompactDatesAreRead) {
  EXPECT_EQ(ConvertStringToDateTime("20240315"), DateTime(2024, 3, 15));
  // The ninth digit is half an hour field and is dropped, leaving the date.
  EXPECT_EQ(ConvertStringToDateTime("202403151"), DateTime(2024, 3, 15));
  EXPECT_EQ(ConvertStringToDateTime("202403151030"), DateTime(2024, 3, 15, 10, 30));
  EXPECT_EQ(ConvertStringToDateTime("20240315103045"), DateTime(2024, 3, 15, 10, 30, 45));
  // A text of the wrong shape falls back to the start of 1970, while one of the right shape that
  // names a thirteenth month throws.
  for (const char* text : {"2024-03-15", "2024031510304500", ""}) {
    EXPECT_EQ(ConvertStringToDateTime(text), DateTime(1970, 1, 1)) << text;
  }
  EXPECT_THROW(ConvertStringToDateTime("20241315"), std::out_of_range);
}

TEST_F(TimeUtilsTest, Countdowns) {
  // Fractions round up, so 0.2 shows a second and 86399.5 fills the day. An hour brings a third
  // part, and a day switches to days and hours: 90000 is 86400 + 3600, "1d 1h". Without hours left
  // over, the plural text is used instead.
  struct {
    double seconds;
    const char* text;
  } cases[] = {{0, "00:00"},       {-5, "00:00"},        {0.2, "00:01"},      {59, "00:59"},
               {3599, "59:59"},    {3600, "01:00:00"},   {86399, "23:59:59"}, {90000, "1d 1h"},
               {86399.5, "1 day"}, {2 * 86400, "2 days"}};
  for (const auto& c : cases) EXPECT_EQ(GetFormatCountDownStr(c.seconds), c.text);
  EXPECT_EQ(GetShortCountDownStr(21.3 * 3600), "21h");
  EXPECT_EQ(GetShortCountDownStr(1024), "17:04");
  EXPECT_EQ(GetCountDownStrAs_HMS(45, false), "00:45");
  EXPECT_EQ(GetCountDownStrAs_HMS(45, true), "00:00:45");
  // Minutes don't roll over into hours: 7505 is 125 * 60 + 5. Likewise hours don't roll over into
  // days below.
  EXPECT_EQ(GetCountDownStrAs_MS(7505), "125:05");
  EXPECT_EQ(GetCountDownStrAs_FullHMS(360000), "100:00:00");
  EXPECT_EQ(GetCountDownStrAs_FullHMS(-3), "00:00:00");
  EXPECT_EQ(GetTimeStr(0, -1, -1, false), "00:00");

  StoppedClock clock(Utc("2024-03-15 10:00"));
  float refresh = 0;
  double left = 0;
  EXPECT_EQ(GetRemainTimeUntilClose("20240316110101", refresh, left), "1d 1h");
  // 25 hours, 1 minute and 1 second. `refresh` gets what exceeds the full day, 90061 - 86400 =
  // 3661. Below a day the text shows seconds, so it becomes 1.
  EXPECT_EQ(left, 90061);
  EXPECT_EQ(refresh, 3661);
  EXPECT_EQ(GetRemainTimeUntilClose("202403151010", refresh), "10:00");
  EXPECT_EQ(refresh, 1);
}

TEST_F(TimeUtilsTest, DurationsAndThePast) {
  EXPECT_EQ(GetHourAndMinuteStr(125, false), "2h 5m");
  EXPECT_EQ(GetHourAndMinuteStr(125, true), "2 h 5 m");
  // Both parts carry the sign, as -90 minutes is split by truncating: -1 hour and -30 minutes.
  EXPECT_EQ(GetHourAndMinuteStr(-90, false), "-1h -30m");
  EXPECT_EQ(GetPassedTwoNumberStr(45), "45 sec  ago");
  EXPECT_EQ(GetPassedTwoNumberStr(125), "2 min 5 sec  ago");
  // The two largest units are kept and the 5 seconds dropped. GetPassedNumberStr keeps one unit,
  // cut rather than rounded, so 3599 seconds are 59 minutes.
  EXPECT_EQ(GetPassedTwoNumberStr(3725), "1 h 2 m  ago");
  EXPECT_EQ(GetPassedTwoNumberStr(86400), "1 d 0 h  ago");
  EXPECT_EQ(GetPassedNumberStr(3599), "59 mins  ago");
  EXPECT_EQ(GetPassedNumberStr(86400), "1 days  ago");
  EXPECT_EQ(GetPassedNumberStr(0), "");
  EXPECT_EQ(FormatTime(3725), "1时2分5秒");
  // Minutes are written even when they are 0, hours are left out.
  EXPECT_EQ(FormatTime(59), "0分59秒");
  EXPECT_EQ(GetSeconds2Days(1), 1);
  // A day that has begun counts in full.
  EXPECT_EQ(GetSeconds2Days(86401), 2);
}

TEST_F(TimeUtilsTest, DayRangesEndBeforeTheirLastNumber) {
  core::DayNFormatStrClass<int> range{3, 7, 5};
  int value = 0;
  EXPECT_FALSE(range.TryGetValue(7, value));
  EXPECT_TRUE(range.TryGetValue(3, value));
  EXPECT_EQ(value, 5);
}

}  // namespace
