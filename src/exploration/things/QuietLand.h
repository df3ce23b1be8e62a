#pragma once
// While one of these is there, a tap on the ground moves nobody: a thing is being opened, or a trail is laid. The land
// hears again once the last one has gone, however it went.
#include "app/EventDispatcher.h"
#include "exploration/land/LandEvents.h"

namespace exploration {

class QuietLand {
 public:
  QuietLand() { Count(1); }
  ~QuietLand() { Count(-1); }
  QuietLand(const QuietLand&) = delete;

 private:
  static void Count(int more) {
    static int count = 0;
    const bool wasQuiet = count > 0;
    count += more;
    if (wasQuiet != (count > 0)) {
      app::EventDispatcher::Notify(event::SetFogExplorationMapGroundClickable, count == 0);
    }
  }
};

}  // namespace exploration
