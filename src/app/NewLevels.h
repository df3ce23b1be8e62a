#pragma once
// Levels that come while the game runs. Home fetches them and takes them into use, as no level is played there.
namespace app::NewLevels {

void OnLogin();
void Fetch();  // home is entered
void Tick();   // each step at home
bool AreComing();
bool GiveUp();  // one of them can't be read; false when none are in use

}  // namespace app::NewLevels
