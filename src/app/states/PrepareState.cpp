#include "app/states/PrepareState.h"

#include "app/LevelEntry.h"
#include "app/LevelRecord.h"
#include "app/LoadingManager.h"
#include "config/GameTable.h"
#include "core/DebugView.h"
#include "engine/base/Format.h"
#include "events/infinite/InfiniteLevelTables.h"
#include "home/GameEntryManager.h"
#include "level/LevelManager.h"
#include "level/RecordLevelData.h"
#include "player/User.h"

namespace app {

void PrepareState::OnEnter(IState*) {
  level::LevelManager& level = level::LevelManager::Instance();
  try {
    TakeChosenLevel();
    if (level.CurrentLevelScriptable().OpenLevel < 1) throw std::runtime_error("no level was chosen");
    const bool isInfinite = events::IsInfiniteLevelNumber(level.CurrentLevelScriptable().OpenLevel);
    const auto group =
        isInfinite ? config::LevelGroupType::enInfiniteLevel : config::LevelGroupType::enDefaultLevel;
    config::GameTable::CheckLoadGuideTable(group);
    home::GameEntryManager::Instance().EnterGame(group);
    const level::RecordLevelData* record = LevelRecord::Current().Interrupted();
    if (!(record ? level.PrepareGame(*record) : level.PrepareGame()))
      throw std::runtime_error("the board can't be built");
    SwitchState(ENState::enGamePlay);
  } catch (const std::exception& e) {
    player::User& user = player::User::Instance();
    const level::RecordLevelData* record = LevelRecord::Current().Interrupted();
    core::DebugView::Assert(engine::Format(
        "Enter PrepareState Error message = {} IsValidRecordLevelFileData = {} OpenLevel = {} MaxLevel = {} "
        "RecordLevelId = {} ",
        e.what(), record ? "True" : "False", level.CurrentLevelScriptable().OpenLevel, user.MaxLevel.Get(),
        record ? record->LevelId : 0));
    if (record) LevelRecord::DeleteRecordData();
    user.LastLevelIsFinish = true;  // what was never played isn't lost
    OnPrepareGameFailed().Start();
  }
}

engine::Task<> PrepareState::OnPrepareGameFailed() {
  LoadingManager::Instance().Finish(SceneType::NormalGame);
  co_await engine::RealSeconds(1);
  LoadingManager::Instance().Start(SceneType::NormalGame);
}

}  // namespace app
