#include "app/states/LoadingState.h"

#include "assets/AssetManager.h"
#include "config/GameTable.h"

namespace app {

void LoadingState::OnEnter(IState*) { Load().Start(); }

engine::Task<> LoadingState::Load() {
  assets::AssetManager::Init();
  config::GameTable::LoadMultilanguageTable("en");
  co_await config::GameTable::AsyncLoadTable();
  config::GameTable::LoadLevelConfigTable();
  config::GameTable::LoadLevelColorTable();
  SwitchState(ENState::enLogin);
}

}  // namespace app
