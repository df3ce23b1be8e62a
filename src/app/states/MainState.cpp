#include "app/states/MainState.h"

#include "account/gamecenter/OrvixGameCenter.h"
#include "account/returning/UserProgressRestoreManager.h"
#include "activities/TimeActivityControllerManager.h"
#include "adverts/ADProxy.h"
#include "analytics/reports/BuryingPointMgr.h"
#include "app/device/AudiosManager.h"
#include "app/device/VibrateManager.h"
#include "app/LevelRecord.h"
#include "app/LoadingManager.h"
#include "app/NewLevels.h"
#include "app/UILoading.h"
#include "areas/AreaScene.h"
#include "assets/AssetManager.h"
#include "assets/PreloadManager.h"
#include "boosters/buffs/BuffManager.h"
#include "boosters/buffs/BuffSystemManager.h"
#include "boosters/buffs/DoubleBoostManager.h"
#include "core/Call.h"
#include "core/utils/GameState.h"
#include "engine/loop/Task.h"
#include "home/GameEntryManager.h"
#include "home/UICtrlTab.h"
#include "level/EndOfLevel.h"
#include "level/GameAcceleration.h"
#include "level/infinite/InfiniteLevelsManager.h"
#include "level/onehit/OneHitWinManager.h"
#include "level/windows/end/UICtrlGameCompleteFly.h"
#include "minigames/MiniGamesManager.h"
#include "net/GameServer.h"
#include "player/User.h"
#include "rewards/CompensationManager.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/flight/RewardMoveManager.h"
#include "rewards/lives/LifeManager.h"
#include "shop/purchase/IAPManager.h"
#include "ui/core/GUIManager.h"
#include "ui/popups/AutoPopGathering.h"
#include "ui/popups/AutoPopUIManager.h"

namespace app {
namespace {

using core::Call;
using home::GameEntryManager;
using player::User;

void ShowHome() { home::UICtrlTab::OpenUI(); }

// A server that can be reached says some moments after the start what time it is. Only then races are decided.
engine::Task<> GatherUntilTimeIsKnown(engine::CancelToken /*atHome*/) {
  constexpr float kPatience = 1.5f;  // seconds
  const auto isKnown = [] {
    return User::Instance().AppTimeIsValid || !net::GameServer::IsThere() || !core::Utils::IsNetworkState();
  };
  if (isKnown()) co_return;
  const ui::AutoPopGathering gathering;
  co_await engine::Until(isKnown, kPatience);
  Call<&activities::TimeActivityControllerManager::TickAtOnce>();
}

}  // namespace

void MainState::OnInit(IState*) {
  m_isLogin = true;
  Call<&GameEntryManager::LoginToMain>();
  AsyncLoad();
  Call<&GameEntryManager::LoginToMainAfterHomepageLoad>();
  Call<&level::SettleClosedGame>();
  Call<&analytics::BuryingPointMgr::StartReadEvents>();
}

void MainState::OnEnter(IState*) {
  m_isLogin = false;
  Call<&LevelRecord::DeleteRecordData>();  // the player has left it, however
  Call<&GameEntryManager::BackToMain>();
  AsyncLoad();
  Call<&GameEntryManager::BackToMainAfterHomepageLoad>();
}

// The home screen, and who has something to do once it stands.
void MainState::AsyncLoad() {
  Call<&activities::TimeActivityControllerManager::RestartTick>();
  User::Instance().IsOnEnterGame = true;  // from now on the player's data is stored
  Call<&areas::AreaScene::ShowCurrentArea>();
  Call<&level::OneHitWinManager::OnHome>();
  Call<&ShowHome>();
  Call<&assets::PreloadManager::ReleaseAll>();
  Call<&boosters::DoubleBoostManager::TryEnqueueConvertShow>();
  Call<&AudiosManager::OnHomeState>();
  Call<&account::OrvixGameCenter::OnHomeState>();
  if (!m_isLogin) Call<&LoadingManager::OnAddLevelOutLoadingEndEvent>();
  Call<&level::Poster_GameAcceleration::UpdateGameTimeScale>();
  Call<&shop::IAPManager::TryInitializePurchasing>();
  Call<&adverts::ADProxy::CheckDelayInit>();
  Call<&NewLevels::Fetch>();
  // A small game gives way to an event that the level has opened and that is new to him.
  if (!m_isLogin) Call<&activities::TimeActivityControllerManager::OnFixedUpdate>();
  Call<&minigames::MiniGamesManager::OnEnterMainState>();
  LoadingManager::Instance().Finish(SceneType::NormalGame);
}

// What a level has brought flies to its counter first; then whoever has two games chooses one; then the pop-ups come.
// Events look first at what was decided meanwhile: the end of a race has its place before an offer.
void MainState::OnRender() {
  Call<&activities::TimeActivityControllerManager::OnFixedUpdate>();
  GatherUntilTimeIsKnown(m_atHome.Token()).Start();
  level::UICtrlGameCompleteFly::ShowFlyWindow([] {
    const bool isAsked = account::UserProgressRestoreManager::Instance().TryShowRestorePopupIfNeeded();
    if (!isAsked) core::EventDispatcher::Notify(ui::event::AutoUIPopCheckRestart);
  });
}

void MainState::OnExist() {
  m_atHome.Cancel();
  UILoading::ForgetAfterStart();
  core::EventDispatcher::Notify(ui::event::AutoUIPopCheckPause);  // no window follows those that go now
  Call<&ui::AutoPopUIManager::ForgetTaps>();
  Call<&rewards::RewardMoveManager::OnStopAllMove>();
  Call<&ui::GUIManager::CloseAllUI>();
  Call<&rewards::DelayRewardManager::CheckSettle>();  // what nobody has shown
  Call<&AudiosManager::Release>();
  Call<&assets::AssetManager::UnloadUnusedAssets>();  // what nobody above holds any more
}

void MainState::OnFixedUpdate() {
  Call<&NewLevels::Tick>();
  Call<&activities::TimeActivityControllerManager::OnFixedUpdate>();
  Call<&rewards::LifeManager::OnFixedUpdate>();
  Call<&rewards::CompensationManager::OnFixedUpdate>();
  Call<&boosters::BuffManager::CheckBuffState>();
  Call<&boosters::BuffSystemManager::CheckBuffState>();
  Call<&User::OnFixedUpdate>();
  Call<&level::InfiniteLevelsManager::Tick>();
  Call<&VibrateManager::FixedUpdate>();
  Call<&ui::GUIManager::OnFixedUpdate>();
}

}  // namespace app
