#include "app/LevelEntry.h"

#include <charconv>
#include <optional>

#include "app/AppStateManager.h"
#include "app/LoadingManager.h"
#include "app/NewLevels.h"
#include "engine/content/Content.h"
#include "level/LevelLoader.h"
#include "level/LevelManager.h"
#include "player/User.h"
#include "ui/popups/AutoPopUIManager.h"

namespace app {
namespace {

std::optional<config::LevelScriptable> s_chosen;
int s_levelCount = 0;  // 0: not counted yet

bool Choose(config::LevelScriptable data, int seed) {
  if (seed) data.data.randomSeed = seed;
  s_chosen = std::move(data);
  return true;
}

}  // namespace

bool ChooseLevel(int level, int seed) {
  config::LevelScriptable data;
  const bool isLoaded = level::LoadLevel(level, data) ||
                        (level <= LevelCount() && NewLevels::GiveUp() && level::LoadLevel(level, data));
  return isLoaded && Choose(std::move(data), seed);
}

bool ChooseTrial(const std::string& name, int seed) {
  config::LevelScriptable data;
  if (!level::LoadTrial(name, data)) return false;
  data.OpenLevel = player::User::Instance().MaxLevel;  // all that the player has reached is open in it
  return Choose(std::move(data), seed);
}

void TakeChosenLevel() {
  if (s_chosen) level::LevelManager::Instance().SetLevel(std::move(*s_chosen));
  s_chosen.reset();
}

// They are numbered without a gap, and those that are tried out in versions have numbers far above.
int LevelCount() {
  if (s_levelCount) return s_levelCount;
  for (const std::string& name : engine::Content::Names("levels/")) {
    int level = 0;
    const auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), level);
    if (error == std::errc() && end == name.data() + name.size() && level <= level::kFirstTopNLevel)
      s_levelCount = std::max(s_levelCount, level);
  }
  return s_levelCount;
}

void CountLevelsAnew() { s_levelCount = 0; }

// While the player is carried elsewhere it is too late for another wish.
void PlayLevel(int level) {
  if (LoadingManager::Instance().IsInterluding() || !ChooseLevel(level)) return;
  core::EventDispatcher::Notify(ui::event::AutoUIPopCheckPause);  // what home still has to say waits for him
  player::User::Instance().LastLevelIsFinish =
      false;  // with the life for it: whoever closes the game now keeps that
  LoadingManager::Instance().Start(SceneType::NormalGame, ENState::enPrepare);
}

// Home may have come in the meantime: quick phones are there at once.
void RetryLevel() {
  if (!AppStateManager::Instance().IsMainState()) PlayLevel(level::LevelManager::Instance().OpenLevel);
}

void LeaveToHome() { LoadingManager::Instance().Start(SceneType::NormalGame); }

}  // namespace app
