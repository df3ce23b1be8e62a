#include "app/states/StartStates.h"

#include "app/AppEvents.h"
#include "app/LevelEntry.h"
#include "app/LoadingManager.h"
#include "assets/AssetManager.h"
#include "engine/base/Format.h"
#include "player/User.h"

namespace app {

using player::User;

void StartState::OnEnter(IState*) {
  User& user = User::Instance();
  ChooseLevel(user.MaxLevel);
  SwitchState(ENState::enPrepare);
  user.IsOnEnterGame = true;
  user.StoreAll();
}

void StartState::OnRender() { EventDispatcher::Notify(event::EntryLevel); }

void RecordDataState::OnEnter(IState*) {
  User& user = User::Instance();
  user.LastLevelIsFinish = true;
  ++user.RecordLevelRestoreTimes;
  player::PlayerServices::Current().Report(
      "game_restore", {{"game_current_level", std::to_string(Record.LevelId)},
                       {"restore_num", std::to_string(user.RecordLevelRestoreTimes)},
                       {"game_remain_step", std::to_string(Record.CurrentLevelLimit)},
                       {"game_completionrate", engine::Format("{:.1f}", Record.GameCompletionRate)}});
  ChooseLevel(Record.LevelId);
  SwitchState(ENState::enPrepare);
  user.IsOnEnterGame = true;
  user.StoreAll();
}

void TestState::OnEnter(IState*) {
  LoadingManager::Instance().Finish(SceneType::NormalGame);
  EventDispatcher::Notify(event::EntryLevel);
}

void TestState::OnExist() { assets::AssetManager::UnloadUnusedAssets(); }

}  // namespace app
