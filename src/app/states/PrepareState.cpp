#include "app/states/PrepareState.h"

#include "app/LevelEntry.h"
#include "app/LoadingManager.h"
#include "config/GameTable.h"
#include "core/DebugView.h"
#include "engine/base/Format.h"
#include "level/GameEntryManager.h"
#include "level/LevelManager.h"
#include "player/User.h"

namespace app {

void PrepareState::OnEnter(IState*) {
  level::LevelManager& level = level::LevelManager::Instance();
  try {
    TakeChosenLevel();
    config::GameTable::CheckLoadGuideTable(config::LevelGroupType::enDefaultLevel);
    level::GameEntryManager::Instance().EnterGame(config::LevelGroupType::enDefaultLevel);
    if (!level.PrepareGame()) throw std::runtime_error("the board can't be built");
    SwitchState(ENState::enGamePlay);
  } catch (const std::exception& e) {
    core::DebugView::Assert(
        engine::Format("Enter PrepareState Error message = {} OpenLevel = {} MaxLevel = {} ", e.what(),
                       level.OpenLevel, player::User::Instance().MaxLevel.Get()));
    OnPrepareGameFailed().Start();
  }
}

engine::Task<> PrepareState::OnPrepareGameFailed() {
  LoadingManager::Instance().Finish(SceneType::NormalGame);
  co_await engine::RealSeconds(1);
  LoadingManager::Instance().Start(SceneType::NormalGame);
}

}  // namespace app
