#include "app/states/MiniGamesState.h"

#include "app/AppEvents.h"
#include "app/device/AudiosManager.h"
#include "app/device/VibrateManager.h"
#include "app/LoadingManager.h"
#include "areas/AreaScene.h"
#include "assets/AssetManager.h"
#include "core/Call.h"
#include "minigames/MiniGamesManager.h"
#include "minigames/windows/MiniGameWindows.h"
#include "player/User.h"
#include "rewards/lives/LifeManager.h"
#include "ui/core/GUIManager.h"

namespace app {

using core::Call;
using minigames::MiniGamesManager;
using minigames::UICtrlMiniGameControls;

namespace {

void ShowControls() { UICtrlMiniGameControls::OpenUI(); }

}  // namespace

void MiniGamesState::OnEnter(IState*) {
  Call<&areas::AreaScene::SetSpineRootActive>(false);
  Call<&ShowControls>();
  Call<&MiniGamesManager::OnPreGame>();
  LoadingManager::Instance().Finish(SceneType::MiniGames);
}

void MiniGamesState::OnRender() {
  Call<&AudiosManager::OnGameState>();
  Call<&MiniGamesManager::OnStartGame>();
  if (UICtrlMiniGameControls* controls = UICtrlMiniGameControls::UICtrl()) controls->ResetCick();
}

void MiniGamesState::OnFixedUpdate() {
  Call<&player::User::OnFixedUpdate>();
  Call<&rewards::LifeManager::OnFixedUpdate>();
  Call<&VibrateManager::FixedUpdate>();
  Call<&MiniGamesManager::FixedUpdate>();
  Call<&ui::GUIManager::OnFixedUpdate>();
}

void MiniGamesState::OnExist() {
  Call<&ui::GUIManager::CloseAllUI>();
  Call<&MiniGamesManager::OnQuit>();
  Call<&AudiosManager::Release>();
  Call<&areas::AreaScene::SetSpineRootActive>(true);
  Call<&assets::AssetManager::UnloadUnusedAssets>();
  core::EventDispatcher::Notify(event::LeaveLevel);
}

}  // namespace app
