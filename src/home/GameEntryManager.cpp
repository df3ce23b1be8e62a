#include "home/GameEntryManager.h"

#include "engine/base/Guard.h"
#include "home/AreaServices.h"
#include "home/icons/HomePageIconManager.h"
#include "level/LevelManager.h"
#include "player/User.h"
#include "ui/popups/AutoPopManager.h"

namespace home {
namespace {

using engine::Guarded;
using player::User;
using ui::PopScene;

bool IsOfLevels(config::LevelGroupType type) {
  return config::IsDefaultLevelType(type) || type == config::LevelGroupType::enInfiniteLevel;
}

void Offer(PopScene scene) {
  Guarded("pop-ups of home", [scene] { ui::AutoPopManager::Instance().CheckAutoPopCondition(scene); });
}

}  // namespace

// Until it ends, the level counts as broken off: so does one that the game was closed in.
void GameEntryManager::EnterGame(config::LevelGroupType type) {
  LastGameType = type;
  if (!IsOfLevels(type)) return;
  LastLevelDifficulty = level::LevelManager::Instance().CurrentLevelScriptable().data.difficulty;
  User::Instance().LastLevelIsFinish = false;
}

// ---------------------------------------------------------------- the order; who arrives adds a line

void GameEntryManager::LoginToMain() {
  Offer(PopScene::Always);
  Offer(PopScene::AfterLogin);
  Guarded("gift of an update", [] { User::Instance().SendVersionUpgradeReward(); });
}

void GameEntryManager::LoginToMainAfterHomepageLoad() {
  Guarded("icons", [] { HomePageIconManager::Instance().OnLoginBatchCompensation(); });
  Guarded("icons", [] { HomePageIconManager::Instance().OnLogin2Main(); });
  Guarded("rating", [] { User::Instance().CheckPopPraiseWindow(); });
}

void GameEntryManager::BackToMain() {
  Offer(PopScene::Always);
  Offer(PopScene::AfterLevel);
  if (!IsOfLevels(LastGameType)) return;
  if (LastGameState == EnLastGameState::Failed) Offer(PopScene::AfterLevelFailed);
  if (LastGameState != EnLastGameState::Success) return;
  Guarded("rating", [] { User::Instance().CheckPopPraiseWindow(); });
  Offer(PopScene::AfterLevelSuccess);
  Guarded("areas", [] { AreaServices::Current().OpenMiniBuildForBuild(); });
}

void GameEntryManager::BackToMainAfterHomepageLoad() {
  Guarded("icons", [this] { HomePageIconManager::Instance().OnBack2Main(LastGameType, LastGameState); });
}

}  // namespace home
