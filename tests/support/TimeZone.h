#pragma once
#include <cstdlib>
#include <ctime>

namespace tests {

// The phone is in this zone for as long as it lives: "CST-8" is eight hours east of Greenwich.
class TimeZone {
 public:
  explicit TimeZone(const char* name) { ::setenv("TZ", name, 1), ::tzset(); }
  ~TimeZone() { ::unsetenv("TZ"), ::tzset(); }
  TimeZone(const TimeZone&) = delete;
  TimeZone& operator=(const TimeZone&) = delete;
};

}  // namespace tests
