#pragma once
// What becomes of the player's coins.
#include <string>

#include "core/EventDispatcher.h"

namespace player::event {

inline constexpr core::Event<int, std::string> OnCoinsSpent{"OnCoinsSpent"};  // how many, and for what

}  // namespace player::event
