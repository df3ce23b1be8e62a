#include "app/states/PrepareState.h"

#include "app/LevelEntry.h"
#include "app/LevelRecord.h"
#include "app/LoadingManager.h"
#include "config/GameTable.h"
#include "config/level/LevelFileMgr.h"
#include "core/DebugView.h"
#include "engine/base/Format.h"
#include "home/GameEntryManager.h"
#include "level/EndOfLevel.h"
#include "level/infinite/InfiniteLevelTables.h"
#include "level/LevelLoader.h"
#include "level/LevelManager.h"
#include "level/RecordLevelData.h"
#include "player/User.h"

namespace app {

static config::LevelGroupType GroupOf(const config::LevelScriptable& level) {
  using enum config::LevelGroupType;
  if (level::IsInfiniteLevelNumber(level.OpenLevel)) return enInfiniteLevel;
  if (config::LevelFileMgr::Instance().IsCMSTestLevel(level.RealLevelId)) return enCMSTestLevel;
  return level::IsTopNLevelNumber(level.RealLevelId) ? enTopNTestLevel : enDefaultLevel;
}

void PrepareState::OnEnter(IState*) {
  level::LevelManager& level = level::LevelManager::Instance();
  try {
    TakeChosenLevel();
    if (level.CurrentLevelScriptable().OpenLevel < 1) throw std::runtime_error("no level was chosen");
    const config::LevelGroupType group = GroupOf(level.CurrentLevelScriptable());
    config::GameTable::CheckLoadGuideTable(group);
    home::GameEntryManager::Instance().EnterGame(group);
    const level::RecordLevelData* record = LevelRecord::Current().Interrupted();
    if (!(record ? level.PrepareGame(*record) : level.PrepareGame()))
      throw std::runtime_error("the board can't be built");
    SwitchState(ENState::enGamePlay);
  } catch (const std::exception& e) {
    const player::User& user = player::User::Instance();
    const level::RecordLevelData* record = LevelRecord::Current().Interrupted();
    core::DebugView::Assert(engine::Format(
        "Enter PrepareState Error message = {} IsValidRecordLevelFileData = {} OpenLevel = {} MaxLevel = {} "
        "RecordLevelId = {} ",
        e.what(), record ? "True" : "False", level.CurrentLevelScriptable().OpenLevel, user.MaxLevel.Get(),
        record ? record->LevelId : 0));
    level::SettleVoidLevel();
    OnPrepareGameFailed().Start();
  }
}

engine::Task<> PrepareState::OnPrepareGameFailed() {
  LoadingManager::Instance().Finish(SceneType::NormalGame);
  co_await engine::RealSeconds(1);
  LoadingManager::Instance().Start(SceneType::NormalGame);
}

}  // namespace app
