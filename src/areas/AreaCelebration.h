#pragma once
#include "engine/loop/Task.h"

namespace areas {

// An area is finished: three seconds of joy, then the film of how it came to be; and home is there again.
engine::Task<> CelebrateArea();

}  // namespace areas
