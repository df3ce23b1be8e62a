/*
 * Works out the round from the clock alone: ten days after the start, one week is full, so it is
 * round 2 with four days left.
 */
#include "events/infinite/InfiniteLevelServer.h"

#include "core/time/DateTime.h"

namespace events {

InfiniteLevelServer::Round InfiniteLevelServer::CurrentRound() {
  using core::DateTime;
  constexpr double kWeek = 7 * 86400;
  const double seconds = (DateTime::UtcNow() - DateTime(2024, 1, 1, 16)).TotalSeconds();  // a Monday
  const int weeks = int(seconds / kWeek);
  return {.number = weeks + 1, .secondsLeft = (weeks + 1) * kWeek - seconds};
}

}  // namespace events
