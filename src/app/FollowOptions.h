#pragma once
// Does what the start options ask for.
#include "app/StartOptions.h"
#include "engine/loop/Task.h"

namespace app {

// Before the player's data is loaded. Throws when the player has no value of that key.
void SetPlayerData(const std::vector<std::string>& assignments);

engine::Task<> FollowOptions(StartOptions options);  // waits until the player is at home

}  // namespace app
