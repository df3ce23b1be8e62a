#include "app/states/LoadingState.h"

#include "assets/AssetManager.h"
#include "config/GameTable.h"
#include "player/User.h"

namespace app {

void LoadingState::OnEnter(IState*) { Load().Start(); }

engine::Task<> LoadingState::Load() {
  assets::AssetManager::Init();
  config::GameTable::LoadMultilanguageTable("en");
  co_await config::GameTable::AsyncLoadTable();
  config::GameTable::LoadLevelConfigTable();
  config::GameTable::LoadLevelColorTable();
  player::User::Instance().UserLoginInit();
  SwitchState(ENState::enMain);
}

}  // namespace app
