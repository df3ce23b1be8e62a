#pragma once
#include "board/map/BoardEvents.h"

namespace board::event {

inline constexpr Event<bool> BoardShaken{"BoardShaken"};  // by an explosion; true: a big one

}  // namespace board::event
