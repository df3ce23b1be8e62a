#pragma once
// What is given once a day is given by the player's clock (User::AppTime), not by the phone's, which can be turned ahead
// and back:
//
//   if (IsTakenToday(user.ClaimFreeLiveTime)) return;
//   user.ClaimFreeLiveTime = Today();
#include "player/UserBaseDB.h"

namespace player {

core::DateTime Today();  // midnight, where the phone is
// One that lies far ahead was written by a clock that did: it counts as today.
bool IsTakenToday(Moment<db::SqlTimeTableData>& taken);

}  // namespace player
