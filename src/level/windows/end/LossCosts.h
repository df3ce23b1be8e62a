#pragma once
// What a lost level takes from the player: a life, unless they are without end, and the win streak.
#include <string>

namespace level {

std::string WhatLosingCosts();  // "You will lose a life and your win streak."; empty when it costs nothing
std::string WhatWasLost();      // "Lives left: 4", and that the streak has ended

}  // namespace level
