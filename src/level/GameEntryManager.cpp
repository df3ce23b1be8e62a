#include "level/GameEntryManager.h"

#include "level/LevelManager.h"
#include "player/User.h"

namespace level {

// Until it ends, the level counts as broken off: so does one that the game was closed in.
void GameEntryManager::EnterGame(config::LevelGroupType type) {
  LastGameType = type;
  if (!config::IsDefaultLevelType(type) && type != config::LevelGroupType::enInfiniteLevel) return;
  LastLevelDifficulty = LevelManager::Instance().CurrentLevelScriptable().data.difficulty;
  player::User::Instance().LastLevelIsFinish = false;
}

}  // namespace level
