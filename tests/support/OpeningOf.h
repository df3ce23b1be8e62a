#pragma once
// When an event opens, whatever its rows say, so that no test goes by a date:
//
//   user().FixAppTime(tests::OpeningOf(WaterRaceActivityManager::Instance()));
#include "activities/ActivityManagerBase.h"
#include "activities/TimeActivityControllerManager.h"
#include "player/User.h"

namespace tests {

// Noon of the day on which it opens next after that one; a run that goes on then is passed over. The player's clock stands
// some days before it from now on.
inline core::DateTime OpeningOf(const activities::ActivityManagerBase& event,
                                core::DateTime after = {2026, 3, 9, 12}) {
  player::User& user = player::User::Instance();
  user.FixAppTime(after);
  activities::TimeActivityControllerManager::Instance().Init();
  while (event.GetSecondsToNextOpen() == 0) user.FixAppTime(after = after.AddDays(1));
  return after.AddSeconds(event.GetSecondsToNextOpen() + 12 * 3600);
}

}  // namespace tests
