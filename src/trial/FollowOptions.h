#pragma once
// Does what the start options ask for.
#include "engine/loop/Task.h"
#include "trial/StartOptions.h"

namespace app {

// Before the application starts: the player's values. Throws when the player has none of that key.
void PrepareOptions(const StartOptions& options);

void ShowArea(int area, int builds);  // at home, with so many of its tasks built

engine::Task<> FollowOptions(StartOptions options);  // once the first screen is there

}  // namespace app
