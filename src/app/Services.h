#pragma once
// Answers what core, the player's data and the windows ask of the game above them.
namespace app {

void ConnectServices();

}  // namespace app
