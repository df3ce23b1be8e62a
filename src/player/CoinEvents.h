#pragma once
// What becomes of the player's coins.
#include <string>

#include "core/EventDispatcher.h"
#include "player/GainFrom.h"

namespace player {

void ReportCoinsGain(int count, const std::string& coinsFrom, GainFrom from);

namespace event {

inline constexpr core::Event<int, std::string> OnCoinsSpent{"OnCoinsSpent"};  // how many, and for what

}  // namespace event

}  // namespace player
