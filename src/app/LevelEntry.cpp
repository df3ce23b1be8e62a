#include "app/LevelEntry.h"

#include <charconv>
#include <optional>

#include "app/AppStateManager.h"
#include "app/LoadingManager.h"
#include "engine/content/Content.h"
#include "level/LevelLoader.h"
#include "level/LevelManager.h"
#include "level/windows/LevelWays.h"
#include "level/windows/screen/ScreenStage.h"
#include "player/User.h"

namespace app {
namespace {

std::optional<config::LevelScriptable> s_chosen;

bool Choose(config::LevelScriptable data, int seed) {
  if (seed) data.data.randomSeed = seed;
  s_chosen = std::move(data);
  return true;
}

}  // namespace

bool ChooseLevel(int level, int seed) {
  config::LevelScriptable data;
  return level::LoadLevel(level, data) && Choose(std::move(data), seed);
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

// They are numbered without a gap.
int LevelCount() {
  static const int count = [] {
    int highest = 0;
    for (const std::string& name : engine::Content::Names("levels/")) {
      int level = 0;
      const auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), level);
      if (error == std::errc() && end == name.data() + name.size()) highest = std::max(highest, level);
    }
    return highest;
  }();
  return count;
}

// While the player is carried elsewhere it is too late for another wish.
void PlayLevel(int level) {
  if (LoadingManager::Instance().IsInterluding() || !ChooseLevel(level)) return;
  LoadingManager::Instance().IsLevelChosen = true;
  LoadingManager::Instance().Start(SceneType::NormalGame);
}

void RetryLevel() { PlayLevel(level::LevelManager::Instance().OpenLevel); }

void LeaveToHome() { LoadingManager::Instance().Start(SceneType::NormalGame); }

void ConnectLevelWindows() {
  level::Ways = {.PlayLevel = PlayLevel, .RetryLevel = RetryLevel, .LeaveToHome = LeaveToHome};
  level::LevelManager::Instance().SetStage(std::make_unique<level::ScreenStage>());
}

}  // namespace app
