#pragma once
// The ways into a level and out of it.
//
//   if (ChooseLevel(12)) LoadingManager::Instance().Start(SceneType::NormalGame);
namespace app {

// The level that the prepare state will build; false when there is no such level. With a seed, other than 0,
// it is the same game each time.
bool ChooseLevel(int level, int seed = 0);
int LevelCount();                // levels that there are
void OpenLevelStart(int level);  // the card before a level
void PlayLevel(int level);       // from home or from another level
void RetryLevel();               // the same one anew
void LeaveToHome();

// Fills the ways that the level's windows offer. At start.
void ConnectLevelWindows();

}  // namespace app
