#pragma once
// The league on the phone: 49 simulated players of mixed zeal, the stronger the higher the tier. How far each is follows
// from the time alone, so there is nothing to keep of them, and nothing to make up for after days away.
#include <cstdint>

namespace events::SorvaneAscentLeague {

struct Run {
  int seed = 0, tier = 1;
  int64_t start = 0, end = 0;  // seconds
};
struct Standing {
  int score = 0;
  int64_t since = 0;  // 0: nothing is won yet
};

Standing Play(const Run& run, int player, int64_t now);

}  // namespace events::SorvaneAscentLeague
