#pragma once
// The ways into a level and out of it.
//
//   if (ChooseLevel(12)) LoadingManager::Instance().Start(SceneType::NormalGame);
#include <string>

namespace app {

// The level that is built next; false when there is no such level. With a seed, other than 0, it is the same
// game each time.
bool ChooseLevel(int level, int seed = 0);
bool ChooseTrial(const std::string& name, int seed = 0);  // one off the path, by its name
void TakeChosenLevel();     // by the prepare state: until then the board of the last one may still be seen
int LevelCount();           // levels that there are
void CountLevelsAnew();     // others have come
void PlayLevel(int level);  // from home or from another level
void RetryLevel();          // the same one anew
void LeaveToHome();

}  // namespace app
