#pragma once
// Some times of the player are kept by the phone's local clock. They are read by that of the zone in which they were
// written, so that neither a flight nor summer time takes anything:
//
//   user.DateOfExitTime = DateTime::Now(), ClockOfExit.SetHere();
//   const TimeSpan away = ClockOfExit.Now() - user.DateOfExitTime;
#include "core/time/DateTime.h"

namespace player {

class LocalClock {
 public:
  explicit constexpr LocalClock(const char* zoneKey) : m_zoneKey(zoneKey) {}
  core::DateTime Now() const;
  int Zone() const;  // seconds east of Greenwich; the phone's own when nobody has set it
  void SetZone(int seconds) const;
  void SetHere() const;

 private:
  const char* const m_zoneKey;
};

inline constexpr LocalClock ClockOfExit{"s_ZoneOfExit"}, ClockOfUnlimitedLives{"s_ZoneOfUnlimitedLives"};

}  // namespace player
