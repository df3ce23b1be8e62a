#pragma once
// What becomes of the player's coins.
#include <string>

#include "app/EventDispatcher.h"

namespace player::event {

inline constexpr app::Event<int, std::string> OnCoinsSpent{"OnCoinsSpent"};  // how many, and for what

}  // namespace player::event
