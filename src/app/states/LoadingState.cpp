#include "app/states/LoadingState.h"

#include "app/MultipleLanguageManager.h"
#include "app/StartGuard.h"
#include "assets/AssetManager.h"
#include "assets/served/ServedContent.h"
#include "config/GameTable.h"
#include "core/Call.h"
#include "experiments/NewSdkInitializer.h"
#include "level/LevelVersions.h"
#include "player/HeadPictures.h"

namespace app {

void LoadingState::OnEnter(IState*) { StartGuard::Run(Load()); }

engine::Task<> LoadingState::Load() {
  core::Call<&player::HeadPictures::DropOld>();
  co_await assets::ServedContent::BeforeTables();
  assets::AssetManager::Init();
  co_await MultipleLanguageManager::Instance().Init();
  config::GameTable::LoadLevelConfigTable();
  level::LoadLevelVersions();
  config::GameTable::LoadLevelColorTable();
  // Home leaves room for a lesson ahead.
  config::GameTable::CheckLoadGuideTable(config::LevelGroupType::enDefaultLevel);
  SwitchState(ENState::enHotfix);
}

void HotfixState::OnInit(IState*) { StartGuard::Run(Load()); }

// A table that can't be read is reported where it is read; the game goes on with the others.
engine::Task<> HotfixState::Load() {
  co_await config::GameTable::AsyncLoadTable();
  constexpr float kLongestWait = 5;  // what the posters say was read meanwhile, unless the disk is stuck
  co_await engine::Until(&experiments::NewSdkInitializer::IsSettled, kLongestWait);
  experiments::NewSdkInitializer::OnTablesLoaded();
  SwitchState(ENState::enLogin);
}

}  // namespace app
