#pragma once
// What happens as the player comes home, in a fixed order: after the start of the game, and after each level.
// And what is remembered of that level: its kind, how hard it was, and how it ended.
#include "config/level/LevelDifficulty.h"
#include "config/level/LevelGroupType.h"
#include "core/SingletonBase.h"

namespace home {

enum class EnLastGameState { Null, Success, Failed, Quit, Stuck };

class GameEntryManager : public core::SingletonBase<GameEntryManager> {
 public:
  void EnterGame(config::LevelGroupType type);          // a level is about to be built
  static bool IsOfLevels(config::LevelGroupType type);  // not one of a game within the game
  bool IsOnWay() const;  // the last level was one of those, or there has been none yet
  // As a level begins. After a board that was stuck the same try goes on, and so does a level that was cut off.
  bool IsNewTry() const;

  // --- the player comes home; the second of each pair once home stands there ---
  void LoginToMain();
  void LoginToMainAfterHomepageLoad();
  void BackToMain();
  void BackToMainAfterHomepageLoad();

  config::LevelGroupType LastGameType = config::LevelGroupType::enNone;
  config::LevelDifficulty LastLevelDifficulty = config::LevelDifficulty::Default;
  EnLastGameState LastGameState = EnLastGameState::Null;  // kept until another one has ended
};

}  // namespace home
