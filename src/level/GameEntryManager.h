#pragma once
// What is remembered of the last level that was played: its kind, how hard it was, and how it ended.
#include "config/level/LevelGroupType.h"
#include "config/level/LevelScriptableData.h"
#include "core/SingletonBase.h"

namespace level {

enum class EnLastGameState { Null, Success, Failed, Quit, Stuck };

class GameEntryManager : public core::SingletonBase<GameEntryManager> {
 public:
  void EnterGame(config::LevelGroupType type);  // a level is about to be built

  config::LevelGroupType LastGameType = config::LevelGroupType::enNone;
  config::LevelDifficulty LastLevelDifficulty = config::LevelDifficulty::Default;
  EnLastGameState LastGameState = EnLastGameState::Null;  // kept until another one has ended
};

}  // namespace level
