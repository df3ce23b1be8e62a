#include "app/LevelEntry.h"

#include <charconv>

#include "app/AppStateManager.h"
#include "app/LoadingManager.h"
#include "engine/content/Content.h"
#include "level/LevelLoader.h"
#include "level/LevelManager.h"
#include "player/User.h"

namespace app {

bool ChooseLevel(int level, int seed) {
  config::LevelScriptable data;
  if (!level::LoadLevel(level, data)) return false;
  if (seed) data.data.randomSeed = seed;
  level::LevelManager::Instance().SetLevel(std::move(data));
  return true;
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

void PlayLevel(int level) {
  if (ChooseLevel(level)) LoadingManager::Instance().Start(SceneType::NormalGame);
}

void OpenLevelStart(int level) { PlayLevel(level); }

void ConnectLevelWindows() {}

void RetryLevel() { PlayLevel(level::LevelManager::Instance().OpenLevel); }

void LeaveToHome() { LoadingManager::Instance().Start(SceneType::NormalGame); }

}  // namespace app
