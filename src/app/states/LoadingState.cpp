#include "app/states/LoadingState.h"

#include "app/MultipleLanguageManager.h"
#include "app/StartGuard.h"
#include "assets/AssetManager.h"
#include "config/GameTable.h"

namespace app {

void LoadingState::OnEnter(IState*) { StartGuard::Run(Load()); }

engine::Task<> LoadingState::Load() {
  assets::AssetManager::Init();
  MultipleLanguageManager::Instance().Init();
  co_await config::GameTable::AsyncLoadTable();
  config::GameTable::LoadLevelConfigTable();
  config::GameTable::LoadLevelColorTable();
  SwitchState(ENState::enLogin);
}

}  // namespace app
