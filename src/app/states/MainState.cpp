#include "app/states/MainState.h"

#include "app/EventsListener.h"
#include "app/LevelEntry.h"
#include "app/LoadingManager.h"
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
  home::UICtrlLevelMap::OpenUI();
  LoadingManager& loading = LoadingManager::Instance();
  if (!std::exchange(m_isLogin, false)) loading.OnAddLevelOutLoadingEndEvent();
  loading.Finish(SceneType::NormalGame);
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
  rewards::RewardMoveManager::Instance().OnStopAllMove();
  home::UICtrlLevelMap::CloseUI();
}

void MainState::OnFixedUpdate() {
  player::User::Instance().OnFixedUpdate();
  ui::GUIManager::Instance().OnFixedUpdate();
  rewards::LifeManager::Instance().OnFixedUpdate();
}

}  // namespace app
