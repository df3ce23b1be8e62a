#include "level/GameEntryManager.h"

#include "level/LevelManager.h"
#include "player/User.h"

namespace level {

// Until it ends, the level counts as broken off: so does one that the game was closed in.
void GameEntryManager::EnterGame(config::LevelGroupType type) {
  using enum config::LevelGroupType;
  LastGameType = type;
  if (type != enDefaultLevel && type != enInfiniteLevel && type != enTopNTestLevel && type != enCMSTestLevel)
    return;
  LastLevelDifficulty = LevelManager::Instance().CurrentLevelScriptable().data.difficulty;
  player::User::Instance().LastLevelIsFinish = false;
}

}  // namespace level
