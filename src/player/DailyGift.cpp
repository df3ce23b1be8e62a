/*
 * Takes the local date from the player's clock and holds a stored moment against it, first pulling
 * back to today one that lies over a day ahead.
 */
#include "player/DailyGift.h"

#include "player/User.h"

namespace player {

core::DateTime Today() { return User::Instance().AppTime.Get().ToLocalTime().Date(); }

bool IsTakenToday(Moment<db::SqlTimeTableData>& taken) {
  const core::DateTime today = Today();
  if (taken.Get() > today.AddDays(1)) taken = today;
  return taken.Get() >= today;
}

}  // namespace player
