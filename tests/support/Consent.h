#pragma once
// What the player has answered to the question whether data about them may be sent.
#include "player/UserPrefs.h"

namespace tests {

constexpr int kRefused = 0, kAgreed = 1, kNotAsked = -1;
inline void Answer(int consent) { player::UserPrefs::Instance().GdprStatus = consent; }

}  // namespace tests
