#pragma once
// Shows a new player once where the game can be made faster: over a level that is about to begin, and waits for it.
#include <functional>

namespace level::GameAccelerationManager {

bool NeedShowAccelerationInGameGuide();
void ShowFirstStepGuide(std::function<void()> then);  // the settings were seen, or the guide skipped

}  // namespace level::GameAccelerationManager
