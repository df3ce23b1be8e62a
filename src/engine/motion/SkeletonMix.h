#pragma once
// Beside a Skeleton: lets each of its animations pass into the next one, in place of a jump.
//
//   "Skeleton": { "data": "girl" }, "SkeletonMix": { "seconds": 0.15 }
#include <map>

#include "engine/motion/Skeleton.h"

namespace engine {

class SkeletonMix final : public Component {
 public:
  float seconds = 0.15f;
  FIELDS(seconds)

  // What still passes, by track. The Skeleton's own notes.
  struct Leaving {
    Track track;
    float left = 0;  // seconds
  };
  std::map<int, Leaving> leaving;
};

}  // namespace engine
