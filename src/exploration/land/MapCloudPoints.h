#pragma once
// The places at which clouds open, a file for each land.
#include <string>
#include <vector>

#include "engine/base/Math.h"

namespace exploration {

struct PBMapCloudPointData {
  int AreaGroupID = 0;
  engine::Vec3 Position;
  float Radius = 0;            // width of the brush that opens them there
  float Padding = 0;           // below 0: only where the brush is stronger than that
  float DissolveDuration = 0;  // seconds until they have gone

  template <class Self, class Visit>
  static void Tags(Self& self, Visit&& visit) {
    visit(1, self.AreaGroupID), visit(2, self.Position), visit(3, self.Radius), visit(4, self.Padding);
    visit(5, self.DissolveDuration);
  }
};

struct PBMapCloudPointConfig {
  std::vector<PBMapCloudPointData> MapCloudPointList;

  template <class Self, class Visit>
  static void Tags(Self& self, Visit&& visit) {
    visit(1, self.MapCloudPointList);
  }
};

}  // namespace exploration
