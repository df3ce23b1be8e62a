#pragma once
// The pop-ups of a level that other parts of the game open.

namespace level {

// The card before a level: its targets and the way in. False without such a level.
bool OpenLevelStart(int level);

}  // namespace level
