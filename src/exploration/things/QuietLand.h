#pragma once
// While one of these is there, a tap on the ground moves nobody: a thing is being opened, or a trail is laid. The land
// hears again once the last one has gone, however it went.
#include "core/EventDispatcher.h"
#include "exploration/land/LandEvents.h"

namespace exploration {

class QuietLand {
 public:
  QuietLand() { Count(1); }
  ~QuietLand() { Count(-1); }
  QuietLand(const QuietLand&) = delete;
  static bool IsAny() { return s_count > 0; }

 private:
  static void Count(int more) {
    const bool wasQuiet = s_count > 0;
    s_count += more;
    if (wasQuiet != (s_count > 0)) {
      core::EventDispatcher::Notify(event::SetFogExplorationMapGroundClickable, s_count == 0);
    }
  }
  static inline int s_count = 0;
};

}  // namespace exploration
