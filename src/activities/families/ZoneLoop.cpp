/*
 * Maps a moment to a loop number and a second within that loop. Both the zone lookup and the wait
 * for the next opening build on Find.
 */
#include "activities/families/ZoneLoop.h"

#include <algorithm>
#include <cmath>

namespace activities {

using core::DateTime;

bool LoopZone::IsEqualWith(const LoopZone& other) const {
  constexpr double EPSILON = 0.000001;
  return LoopNum == other.LoopNum && std::abs(Start - other.Start) < EPSILON &&
         std::abs(End - other.End) < EPSILON;
}

ZoneLoop::Place ZoneLoop::Find(const DateTime& time) const {
  const double passed = (time - Anchor).TotalSeconds();
  // The cast drops the fraction: 250 seconds with loops of 100 give loop 2, second 50. Without a
  // length it stays loop 0 and nothing is divided by zero.
  const int loop = LoopSeconds > 0 ? int(passed / LoopSeconds) : 0;
  return {loop, passed - loop * LoopSeconds};
}

LoopZone ZoneLoop::GetZone(const DateTime& time) const {
  if (time == DateTime()) return {};
  const Place place = Find(time);
  for (const LoopZone& zone : Zones) {
    if (zone.IsInZone(place.Time)) return {place.LoopNum, zone.Start, zone.End};
  }
  return {};
}

double ZoneLoop::GetSecondsToNextOpen(const DateTime& time) const {
  if (!GetZone(time).IsNull()) return 0;
  const double now = Find(time).Time;
  double next = -1;
  for (const LoopZone& zone : Zones) {
    double wait = zone.Start - now;
    // A start already passed comes again one loop later: in a loop of 100, start 10 seen from 95
    // gives -85 + 100 = 15.
    if (wait < 0 && LoopSeconds > 0) wait += LoopSeconds;
    if (wait >= 0 && (next < 0 || wait < next)) next = wait;
  }
  return next;
}

}  // namespace activities
