#pragma once
// Where the moves that are left after a win fly from: the screen tells, for Level().Shared<StepStars>().
#include <optional>

#include "engine/base/Math.h"

namespace board {

struct StepStars {
  std::optional<engine::Vec3> from;  // in the world
};

}  // namespace board
