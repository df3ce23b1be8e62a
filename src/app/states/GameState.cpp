/*
 * Runs a level from entry to exit. OnEnter opens the window and loads the level's tables in
 * StartGame, while OnRender starts DelayShow, which begins play and waits for the end of the
 * level. OnFixedUpdate drives the timed systems meanwhile. OnExist cancels that wait first, then
 * takes down windows, level, sounds and assets in this order.
 */
#include "app/states/GameState.h"

#include "activities/TimeActivityControllerManager.h"
#include "adverts/Adverts.h"
#include "app/AppEvents.h"
#include "app/device/AudiosManager.h"
#include "app/device/VibrateManager.h"
#include "app/LevelEntry.h"
#include "app/LoadingManager.h"
#include "areas/AreaScene.h"
#include "assets/AssetManager.h"
#include "board/map/TiledMap.h"
#include "board/view/TiledMapMono.h"
#include "boosters/buffs/BuffSystemManager.h"
#include "config/GameTable.h"
#include "core/Call.h"
#include "core/utils/Screen.h"
#include "level/EndOfLevel.h"
#include "level/GameAcceleration.h"
#include "level/LevelManager.h"
#include "level/windows/screen/UICtrlGame.h"
#include "player/User.h"
#include "rewards/lives/LifeManager.h"
#include "ui/core/GUIManager.h"

namespace app {

using adverts::Adverts;
using core::Call;
using level::LevelManager;
using player::User;

namespace {

void PreloadAdverts() {
  Adverts::Preload();
  Adverts::PreloadPage(adverts::place::LevelStart);
}

void CountLevelTime() {
  User& user = User::Instance();
  ++user.Frame;
  // Unscaled time, so a changed game speed doesn't alter the measured duration.
  if (user.IsAddLevelTimesUse) user.LevelTimesUse += core::Utils::GetFixedUnscaledDeltaTime();
}

}  // namespace

void GameLoadingState::OnEnter(IState* lastState) {
  // Without a previous state the one remembered earlier stays, at first enNone.
  if (lastState) m_lastState = lastState->GetStateType();
  SwitchState(LoadingManager::Instance().GetNextState(m_lastState));
}

void GameState::OnEnter(IState*) {
  User& user = User::Instance();
  // CountLevelTime counts on from here, so each level starts at 1.
  user.Frame = 1;
  Call<&activities::TimeActivityControllerManager::PauseTick>();
  if (user.LastMaxLevel != user.MaxLevel) user.LastMaxLevel = user.MaxLevel.Get();
  Call<&PreloadAdverts>();
  Call<&areas::AreaScene::OnChangeBuildsActive>(false);
  StartGame().Start();
}

// Whatever fails here, the interlude ends: the level is there and can at least be left.
engine::Task<> GameState::StartGame() {
  // Holds the error until the time scale is set and loading is finished; only then is it thrown
  // on.
  std::exception_ptr failure;
  try {
    level::UICtrlGame::OpenUI();
    const board::TiledMap& board = LevelManager::Instance().Map();
    // The board may have no view or be destroyed already, and then there is nothing to enter.
    if (board.Mono() && !board.IsDestroyed()) board.Mono()->Enter(board);
    co_await engine::NextFrame();  // one frame builds the level, the next reads its tables
    co_await config::GameTable::AsyncLoadLevelFuuuCurveTable(User::Instance().RealLevel());
    co_await config::GameTable::AsyncLoadLevelPredictionTable();
  } catch (...) {
    failure = std::current_exception();
  }
  Call<&level::Poster_GameAcceleration::UpdateGameTimeScale>();
  LoadingManager::Instance().Finish(SceneType::NormalGame);
  if (failure) std::rethrow_exception(failure);
}

void GameState::OnRender() { DelayShow().Start(); }

engine::Task<> GameState::DelayShow() {
  co_await engine::NextFrame();
  // The player may have left the level during the frame waited for, and play must not begin in
  // another state.
  if (!AppStateManager::Instance().IsGamePlayState()) co_return;
  Call<&AudiosManager::OnGameState>();
  core::EventDispatcher::Notify(event::EntryLevel);
  try {
    LevelManager::Instance().PlayGame();
    // OnExist cancels through this token.
    co_await level::EndOfLevel(m_inLevel.Token());
  } catch (const std::exception&) {  // the board may be gone already, and nothing else leads on
    engine::LogCaught("the end of the level");
    // Without this the player would be stuck in a level whose end nobody awaits.
    LeaveToHome();
  }
}

void GameState::OnFixedUpdate() {
  Call<&CountLevelTime>();
  Call<&activities::TimeActivityControllerManager::OnFixedUpdate>();
  Call<&rewards::LifeManager::OnFixedUpdate>();
  Call<&boosters::BuffSystemManager::CheckBuffState>();
  Call<&User::OnFixedUpdate>();
  Call<&VibrateManager::FixedUpdate>();
  Call<&ui::GUIManager::OnFixedUpdate>();
  Call<&LevelManager::OnFixedUpdate>();
}

void GameState::OnExist() {
  m_inLevel.Cancel();  // else its task would go on as the windows close
  Call<&ui::GUIManager::CloseAllUI>();
  // Whether the level was passed is read before OnQuit runs, as an argument to it.
  Call<&LevelManager::OnQuit>(LevelManager::Instance().IsPassLevelSuccess());
  Call<&AudiosManager::Release>();
  Call<&assets::AssetManager::UnloadUnusedAssets>();  // what nobody above holds any more
}

}  // namespace app
