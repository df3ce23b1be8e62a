#pragma once
// What the cloud tells of somebody who was away.
#include "core/time/DateTime.h"

namespace net {
struct DbPullData;
}

namespace account {

struct OldGame {
  int sinceLastDays = 0;  // that it wasn't played; 0 when nobody knows
  int level = 0, coins = 0;
  int lastActiveDayn = 1;  // the player's day when it was, from 1
  static OldGame Of(const net::DbPullData& pull);
};

int DaysSince(const core::DateTime& time);  // dates, whatever the hour

}  // namespace account
