#include "app/states/LoadingState.h"

#include "assets/AssetManager.h"
#include "config/GameTable.h"
#include "player/User.h"
#include "rewards/BackpackManager.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/lives/LifeManager.h"

namespace app {

void LoadingState::OnEnter(IState*) { Load().Start(); }

engine::Task<> LoadingState::Load() {
  assets::AssetManager::Init();
  config::GameTable::LoadMultilanguageTable("en");
  co_await config::GameTable::AsyncLoadTable();
  config::GameTable::LoadLevelConfigTable();
  config::GameTable::LoadLevelColorTable();
  rewards::BackpackManager::Instance().Init();
  rewards::LifeManager::Instance().Init();
  player::User::Instance().UserLoginInit();
  rewards::DelayRewardManager::Instance().CheckSettle(true);
  SwitchState(ENState::enMain);
}

}  // namespace app
