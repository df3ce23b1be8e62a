#pragma once
// What the player is told of the phone, once at home.
namespace app {

void ShowProgressLost();  // what was kept can't be read any more
void ShowLowMemory();     // nothing can be kept

}  // namespace app
