#include "app/states/LoadingState.h"

#include "app/MultipleLanguageManager.h"
#include "app/StartGuard.h"
#include "assets/AssetManager.h"
#include "config/GameTable.h"
#include "config/posters/PosterBase.h"
#include "core/Call.h"

namespace app {

void LoadingState::OnEnter(IState*) { StartGuard::Run(Load()); }

engine::Task<> LoadingState::Load() {
  assets::AssetManager::Init();
  MultipleLanguageManager::Instance().Init();
  config::GameTable::LoadLevelConfigTable();
  config::GameTable::LoadCMSConfigTable();
  config::GameTable::LoadLevelColorTable();
  SwitchState(ENState::enHotfix);
  co_return;
}

void HotfixState::OnInit(IState*) { StartGuard::Run(Load()); }

// A table that can't be read is reported where it is read; the game goes on with the others.
engine::Task<> HotfixState::Load() {
  co_await config::GameTable::AsyncLoadTable();
  core::Call<&config::PosterBaseManager::MistrelInitSuccess>();
  SwitchState(ENState::enLogin);
}

}  // namespace app
