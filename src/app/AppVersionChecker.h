#pragma once
// Notices at the start that the phone's system or the game itself was updated since the last one.
namespace app {

void CheckOSAndAppVersion();

}  // namespace app
