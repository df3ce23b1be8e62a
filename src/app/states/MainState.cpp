#include "app/states/MainState.h"

#include "app/LoadingManager.h"
#include "home/UICtrlLevelMap.h"
#include "player/User.h"
#include "ui/core/GUIManager.h"

namespace app {

void MainState::OnEnter(IState* lastState) {
  player::User& user = player::User::Instance();
  user.IsOnEnterGame = true;  // from now on the player's data is stored
  user.CheckNewDayMainState();
  ui::GUIManager::Instance().OpenUI<home::UICtrlLevelMap>();
  LoadingManager& loading = LoadingManager::Instance();
  if (lastState && lastState->GetStateType() == ENState::enGameLoading)
    loading.OnAddLevelOutLoadingEndEvent();
  loading.Finish(SceneType::NormalGame);
}

void MainState::OnExist() { ui::GUIManager::Instance().CloseUI<home::UICtrlLevelMap>(); }

void MainState::OnFixedUpdate() {
  player::User::Instance().OnFixedUpdate();
  ui::GUIManager::Instance().OnFixedUpdate();
}

}  // namespace app
