/*
 * Gives the time in a stored zone by adding its seconds to UTC; a zone that is missing is first
 * set to the phone's.
 */
#include "player/LocalClock.h"

#include "core/time/TimeUtils.h"
#include "player/UserPrefs.h"

namespace player {

core::DateTime LocalClock::Now() const { return core::DateTime::UtcNow().AddSeconds(Zone()); }

int LocalClock::Zone() const {
  if (!player::UserPrefs::HasKey(m_zoneKey)) SetHere();  // an earlier version has written the time
  return player::UserPrefs::GetInt(m_zoneKey);
}

void LocalClock::SetZone(int seconds) const {
  // The fallback differs from the wanted value, so a missing key is written too.
  if (player::UserPrefs::GetInt(m_zoneKey, seconds + 1) != seconds)
    player::UserPrefs::SetInt(m_zoneKey, seconds);
}
void LocalClock::SetHere() const { SetZone(core::TimeUtils::GetTimeZone()); }

}  // namespace player
