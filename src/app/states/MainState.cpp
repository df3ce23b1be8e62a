#include "app/states/MainState.h"

#include "app/EventsListener.h"
#include "app/LevelEntry.h"
#include "app/LoadingManager.h"
#include "home/UICtrlLevelMap.h"
#include "level/GameAcceleration.h"
#include "level/windows/LevelPopups.h"
#include "level/windows/UICtrlGameCompleteFly.h"
#include "player/User.h"
#include "rewards/lives/LifeManager.h"
#include "ui/core/GUIManager.h"

namespace app {

void MainState::OnInit(IState* lastState) {
  m_isLogin = true;
  EventsListener::SettleUnfinishedLevel();
  OnEnter(lastState);
}

void MainState::OnEnter(IState*) {
  player::User& user = player::User::Instance();
  user.IsOnEnterGame = true;  // from now on the player's data is stored
  user.CheckNewDayMainState();
  level::Poster_GameAcceleration::Instance().UpdateGameTimeScale();
  ui::GUIManager::Instance().OpenUI<home::UICtrlLevelMap>();
  LoadingManager& loading = LoadingManager::Instance();
  if (!std::exchange(m_isLogin, false)) loading.OnAddLevelOutLoadingEndEvent();
  loading.Finish(SceneType::NormalGame);
}

// What a level has brought flies to its counter first.
void MainState::OnRender() {
  auto openNext = [] {
    const int next = player::User::Instance().MaxLevel;
    if (TakeNextLevelWish() && next <= LevelCount()) level::OpenLevelStart(next);
  };
  auto* map = ui::GUIManager::Instance().GetUI<home::UICtrlLevelMap>();
  if (!map || !map->View()->CoinText) return openNext();
  level::UICtrlGameCompleteFly::ShowFlyWindow(
      {map->View()->CoinText->GetNode().Parent(), map->View()->DiamondText->GetNode().Parent()}, openNext);
}

void MainState::OnExist() { ui::GUIManager::Instance().CloseUI<home::UICtrlLevelMap>(); }

void MainState::OnFixedUpdate() {
  player::User::Instance().OnFixedUpdate();
  ui::GUIManager::Instance().OnFixedUpdate();
  rewards::LifeManager::Instance().OnFixedUpdate();
}

}  // namespace app
