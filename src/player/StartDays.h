#pragma once
// On which days the game was started, by the phone's date, since a server has told the time. The date may be wrong once;
// what three different days agree on is so.
#include <vector>

#include "core/time/DateTime.h"

namespace player {

class StartDays {
 public:
  static void Add(const core::DateTime& now);
  static void Forget();                            // the server has told the time
  static std::vector<core::DateTime> LastThree();  // the earliest first; none while there are fewer
};

}  // namespace player
