#include "app/states/MainState.h"

#include "app/device/AudiosManager.h"
#include "app/device/VibrateManager.h"
#include "app/EventsListener.h"
#include "app/LevelEntry.h"
#include "app/LoadingManager.h"
#include "assets/AssetManager.h"
#include "core/Call.h"
#include "home/UICtrlLevelMap.h"
#include "level/GameAcceleration.h"
#include "level/windows/LevelPopups.h"
#include "level/windows/UICtrlGameCompleteFly.h"
#include "player/User.h"
#include "rewards/flight/RewardMoveManager.h"
#include "rewards/lives/LifeManager.h"
#include "ui/core/GUIManager.h"
#include "ui/popups/AutoPopUIManager.h"

namespace app {
namespace {

using core::Call;
using player::User;

void ShowHome() { home::UICtrlLevelMap::OpenUI(); }

}  // namespace

void MainState::OnInit(IState*) {
  m_isLogin = true;
  Call<&User::CheckNewDayMainState>();
  AsyncLoad();
  Call<&EventsListener::OnLevelQuit>();
}

void MainState::OnEnter(IState*) {
  m_isLogin = false;
  AsyncLoad();
}

// The home screen, and who has something to do once it stands.
void MainState::AsyncLoad() {
  User::Instance().IsOnEnterGame = true;  // from now on the player's data is stored
  Call<&ShowHome>();
  Call<&AudiosManager::OnHomeState>();
  if (!m_isLogin) Call<&LoadingManager::OnAddLevelOutLoadingEndEvent>();
  Call<&level::Poster_GameAcceleration::UpdateGameTimeScale>();
  LoadingManager::Instance().Finish(SceneType::NormalGame);
}

// After all that home has to say.
static engine::Task<> OpenNextLevel() {
  const int next = player::User::Instance().MaxLevel;
  if (!TakeNextLevelWish() || next > LevelCount()) co_return;
  auto isTold = [] {
    return ui::AutoPopUIManager::Instance().PopCount() == 0 || !AppStateManager::Instance().IsMainState();
  };
  co_await engine::Until(isTold);
  if (AppStateManager::Instance().IsMainState()) level::OpenLevelStart(next);
}

// What a level has brought flies to its counter first.
void MainState::OnRender() {
  level::UICtrlGameCompleteFly::ShowFlyWindow([] {
    EventDispatcher::Notify(ui::event::AutoUIPopCheckRestart);
    OpenNextLevel().Start();
  });
}

void MainState::OnExist() {
  EventDispatcher::Notify(ui::event::AutoUIPopCheckPause);
  Call<&rewards::RewardMoveManager::OnStopAllMove>();
  Call<&ui::GUIManager::CloseAllUI>();
  Call<&assets::AssetManager::UnloadUnusedAssets>();
}

void MainState::OnFixedUpdate() {
  Call<&rewards::LifeManager::OnFixedUpdate>();
  Call<&User::OnFixedUpdate>();
  Call<&VibrateManager::FixedUpdate>();
  Call<&ui::GUIManager::OnFixedUpdate>();
}

}  // namespace app
