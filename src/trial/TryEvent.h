#pragma once
// The start option --event: brings a timed event to one of its states, on the game's own path. Its times stay
// as they are; the player's clock moves to them, and the player far enough.
#include <string>

#include "engine/loop/Task.h"

namespace app {

// "Pinata", "Pinata:settle" or 'Pinata:open {"streakCount":2}', which also fills what it keeps of the player;
// "?" prints the names, whose they are, and the states. At home, when the first screen is there.
engine::Task<> TryEvent(std::string option);

// Before the start: the pages of other events don't open by themselves.
void HoldBackOtherEvents(const std::string& option);

}  // namespace app
