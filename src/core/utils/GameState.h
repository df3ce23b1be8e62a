#pragma once
// Short questions about the running game.

namespace core::Utils {

bool IsNetworkState();     // the phone is online
bool IsGameServerState();  // the game server is connected
// Whether the player stands at the very level at which this event opens.
bool IsActivityOpenLevelRightNow(int activityId);

}  // namespace core::Utils
