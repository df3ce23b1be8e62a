#include "app/states/GameState.h"

#include "app/AppEvents.h"
#include "app/LoadingManager.h"
#include "assets/AssetManager.h"
#include "config/GameTable.h"
#include "core/utils/Screen.h"
#include "engine/base/Guard.h"
#include "level/GameAcceleration.h"
#include "level/LevelManager.h"
#include "level/windows/LevelServices.h"
#include "level/windows/UICtrlGame.h"
#include "player/User.h"
#include "rewards/lives/LifeManager.h"
#include "ui/core/GUIManager.h"

namespace app {

using engine::Guarded;
using level::LevelManager;
using player::User;

void GameLoadingState::OnEnter(IState* lastState) {
  if (lastState) m_lastState = lastState->GetStateType();
  SwitchState(LoadingManager::Instance().GetNextState(m_lastState));
}

void GameState::OnEnter(IState*) {
  User& user = User::Instance();
  user.Frame = 1;
  if (user.LastMaxLevel != user.MaxLevel) user.LastMaxLevel = user.MaxLevel.Get();
  user.CheckLastPlayingLevel();
  Guarded("adverts", [] {
    level::LevelServices::Current().PreloadAdvert();
    level::LevelServices::Current().PreloadInterstitial("preload_interstitial");
  });
  StartGame().Start();
}

// Whatever fails here, the interlude ends: the level is there and can at least be left.
engine::Task<> GameState::StartGame() {
  std::exception_ptr failure;
  try {
    level::UICtrlGame::OpenUI();
    co_await config::GameTable::AsyncLoadLevelFuuuCurveTable(LevelManager::Instance().OpenLevel);
    co_await config::GameTable::AsyncLoadLevelPredictionTable();
  } catch (...) {
    failure = std::current_exception();
  }
  Guarded("speed", [] { level::Poster_GameAcceleration::Instance().UpdateGameTimeScale(); });
  LoadingManager::Instance().Finish(SceneType::NormalGame);
  if (failure) std::rethrow_exception(failure);
}

void GameState::OnRender() { DelayShow().Start(); }

engine::Task<> GameState::DelayShow() {
  co_await engine::NextFrame();
  if (!AppStateManager::Instance().IsGamePlayState()) co_return;
  EventDispatcher::Notify(event::EntryLevel);
  LevelManager::Instance().PlayGame();
}

void GameState::OnFixedUpdate() {
  User& user = User::Instance();
  ++user.Frame;
  if (user.IsAddLevelTimesUse) user.LevelTimesUse += core::Utils::GetFixedUnscaledDeltaTime();
  Guarded("player", [&] { user.OnFixedUpdate(); });
  Guarded("windows", [] { ui::GUIManager::Instance().OnFixedUpdate(); });
  Guarded("lives", [] { rewards::LifeManager::Instance().OnFixedUpdate(); });
  Guarded("level", [] { LevelManager::OnFixedUpdate(); });
}

void GameState::OnExist() { UnloadAllAsset(); }

void GameState::UnloadAllAsset() {
  Guarded("windows", [] { ui::GUIManager::Instance().CloseAllUI(); });
  LevelManager& level = LevelManager::Instance();
  Guarded("level", [&] { level.OnQuit(level.IsPassLevelSuccess()); });
  assets::AssetManager::UnloadUnusedAssets();
}

}  // namespace app
