#include "app/states/StartStates.h"

#include "analytics/Report.h"
#include "analytics/reports/BuryingPointMgr.h"
#include "app/AppEvents.h"
#include "app/EventsListener.h"
#include "app/LevelEntry.h"
#include "app/LevelRecord.h"
#include "app/LoadingManager.h"
#include "app/RestoreWatchdog.h"
#include "assets/AssetManager.h"
#include "board/effects/ObstacleEffectTable.h"
#include "core/Call.h"
#include "engine/base/Format.h"
#include "engine/base/Guard.h"
#include "level/RecordLevelData.h"
#include "level/windows/ReportRows.h"
#include "player/User.h"
#include "rewards/lives/LifeManager.h"

namespace app {

using core::Call;
using player::User;

// What comes with home in other runs.
static void BeginWithoutHome() {
  Call<&board::RefreshEffectAbTestType>();
  Call<&analytics::BuryingPointMgr::StartReadEvents>();
}

void StartState::OnEnter(IState*) {
  BeginWithoutHome();
  User& user = User::Instance();
  engine::Guarded("a life for the first level", [] { rewards::LifeManager::Instance().SpendForTry(); });
  ChooseLevel(user.MaxLevel);
  SwitchState(ENState::enPrepare);
  user.IsOnEnterGame = true;
  user.StoreAll();
}

void StartState::OnRender() { core::EventDispatcher::Notify(event::EntryLevel); }

void RecordDataState::OnEnter(IState*) {
  const level::RecordLevelData* found = LevelRecord::Current().Interrupted();
  if (!found) return SwitchState(ENState::enMain);
  BeginWithoutHome();
  const level::RecordLevelData record = *found;
  User& user = User::Instance();
  user.LastLevelIsFinish = true;
  LevelRecord::RecordLevelRestoreTimes = ++user.RecordLevelRestoreTimes;
  analytics::Report("game_restore",
                    {{"game_current_level", std::to_string(record.LevelId)},
                     {"restore_num", std::to_string(LevelRecord::RecordLevelRestoreTimes)},
                     {"game_remain_step", std::to_string(record.CurrentLevelLimit)},
                     {"game_completionrate", engine::Format("{:.1f}", record.GameCompletionRate)},
                     {"super_colorbomb_state", level::ReportRows::All().Value("super_colorbomb_state")},
                     {"activity_rank", EventsListener::GetCurActivityRank()}});
  Call<&RestoreWatchdog::MarkRestoreNoAction>(record, LevelRecord::RecordLevelRestoreTimes);
  ChooseLevel(record.LevelId);
  SwitchState(ENState::enPrepare);
  user.IsOnEnterGame = true;
  user.StoreAll();
}

void TestState::OnEnter(IState*) {
  LoadingManager::Instance().Finish(SceneType::NormalGame);
  core::EventDispatcher::Notify(event::EntryLevel);
}

void TestState::OnExist() { assets::AssetManager::UnloadUnusedAssets(); }

}  // namespace app
