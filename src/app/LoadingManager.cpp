/*
 * Takes the player from one application state to another, with or without a view over the screen.
 * Start settles the goal and whether a view is shown: with one, enGameLoading comes in between;
 * without one, the next state follows at once. Finish hides the view and then lets the current
 * state render. m_isInterluding, set by Start and cleared by Finish, keeps a second switch from
 * starting in between.
 */
#include "app/LoadingManager.h"

#include "analytics/Report.h"
#include "app/AppEvents.h"
#include "app/UIGameLoading.h"
#include "app/UILoading.h"
#include "config/GameTable.h"
#include "core/DebugView.h"
#include "engine/base/Format.h"
#include "engine/draw/Sheets.h"
#include "level/BeforePlay.h"
#include "player/User.h"

namespace app {
namespace {

constexpr float FogLoadingReleaseDelaySeconds = 30;

const char* ViewName(SceneType sceneType) {
  switch (sceneType) {
    case SceneType::MiniGames:
      return "UIMiniGameLoading";
    case SceneType::FogExploration:
      return "UIFogExplorationLoading";
    default:
      return "UIGameLoading";
  }
}

}  // namespace

void LoadingManager::Start(SceneType sceneType, ENState goal) {
  if (m_isInterluding) return;
  m_isInterluding = true;
  m_goal = goal;
  m_StartTime = std::chrono::steady_clock::now();
  // Whoever goes back into the fog before the delay is over gets the same view again, so its
  // release is called off.
  if (sceneType == SceneType::FogExploration) m_fogLoadingRelease.Cancel();
  if (std::exchange(m_CurrentSceneType, sceneType) != sceneType) DropView();

  const AppStateManager& states = AppStateManager::Instance();
  m_isOutOfLevel = states.IsGamePlayState();
  m_isNeedShowLoadingView = true;
  if (sceneType == SceneType::NormalGame) {
    // Tables that wait to be read again take their time on any device.
    const bool isReloadDue = config::GameTable::IsReloadTable() || config::GameTable::IsReloadFuuuTable();
    // From home or from a level the setting decides, unless tables wait to be read; from other
    // states the view is shown regardless.
    if (states.IsMainState()) m_isNeedShowLoadingView = ShowsViewIntoLevel || isReloadDue;
    if (states.IsGamePlayState()) m_isNeedShowLoadingView = ShowsViewOutOfLevel || isReloadDue;
  }
  if (m_isNeedShowLoadingView) {
    ShowView();
  } else {
    engine::KeepPictureUntilSheetsAreHere();
    SwitchNextState();
  }
}

// Without a view to show the switch goes on all the same.
void LoadingManager::ShowView() {
  if (!m_view) {
    // An entity without the component may still be held from an earlier attempt; it is released
    // before another is made.
    DropView();
    m_entity = assets::AssetManager::Instantiate(ViewName(m_CurrentSceneType));
    if (m_entity.entity) m_view = m_entity.entity->Get<UIGameLoading>();
  }
  if (m_view) {
    m_view->Show([this] { AppStateManager::Instance().SwitchState(ENState::enGameLoading); });
  } else {
    m_isNeedShowLoadingView = false;
    core::DebugView::Assert(engine::Format("Interlude error: {} is missing", ViewName(m_CurrentSceneType)));
    SwitchNextState();
  }
}

void LoadingManager::DropView() {
  m_fogLoadingRelease.Cancel();
  m_view = {};
  m_entity.Release();
}

// A goal is used up by the first call, so it can't steer a later switch. Without one, enMain leads
// to enPrepare and all else to enMain. That is why lastState has to be the state that was left:
// enGameLoading would lead home even from home.
ENState LoadingManager::GetNextState(ENState lastState) {
  const ENState goal = std::exchange(m_goal, ENState::enNone);
  if (goal != ENState::enNone) return goal;
  return lastState == ENState::enMain ? ENState::enPrepare : ENState::enMain;
}

void LoadingManager::SwitchNextState() {
  AppStateManager& states = AppStateManager::Instance();
  states.SwitchState(GetNextState(states.CurrentStateType()));
}

void LoadingManager::Finish(SceneType sceneType) {
  m_isInterluding = false;
  if (sceneType == SceneType::Loading) core::EventDispatcher::Notify(event::OnLoadingFinishEnd);
  // Worked out now, since Start may run again and change m_CurrentSceneType before the view is
  // hidden.
  const bool leftTheFog =
      sceneType != SceneType::FogExploration && m_CurrentSceneType == SceneType::FogExploration;
  // A view may still be held from an earlier switch although this one showed none, so both are
  // asked.
  if (!m_view || !m_isNeedShowLoadingView) return UILoading::AfterStart([this] { OnInterludeFinished(); });
  m_view->Hide([this, leftTheFog] {
    if (leftTheFog) {
      m_fogLoadingRelease.Cancel();
      ReleaseFogViewLater(m_fogLoadingRelease.Token()).Start();
    }
    OnInterludeFinished();
  });
}

void LoadingManager::OnInterludeFinished() {
  // Looks the state up when it runs, not when it is handed to ShowBeforePlay.
  const auto render = [] {
    if (IState* state = AppStateManager::Instance().CurrentState()) state->OnRender();
  };
  const bool isIntoLevel =
      m_CurrentSceneType == SceneType::NormalGame && AppStateManager::Instance().IsGamePlayState();
  isIntoLevel ? level::ShowBeforePlay(render) : render();
}

engine::Task<> LoadingManager::ReleaseFogViewLater(engine::CancelToken) {
  co_await engine::NextFrame();
  co_await engine::Seconds(FogLoadingReleaseDelaySeconds);
  m_view = {};
  m_entity.Release();
}

std::string LoadingManager::GetCurrentMonoName() const { return m_view ? m_view->Name() : std::string(); }

void LoadingManager::OnAddLevelOutLoadingEndEvent() {
  player::User& user = player::User::Instance();
  // Taken and cleared on each call, even for a player already reported, so one way out of a level
  // is never looked at twice.
  const bool isOutOfLevel = std::exchange(m_isOutOfLevel, false);
  if (!isOutOfLevel || user.CommonBitSwitch.get(player::ESLevelLoadingOutSwitch)) return;
  user.CommonBitSwitch.Set(true, player::ESLevelLoadingOutSwitch);
  const std::chrono::duration<double> seconds = std::chrono::steady_clock::now() - m_StartTime;
  analytics::Report("level_loadingout_end", {{"game_current_level", std::to_string(user.OpenLevel())},
                                             {"standing_time", engine::Format("{}", seconds.count())}});
}

// m_goal and m_isNeedShowLoadingView can stay as they are, because Start sets both anew.
void LoadingManager::Reset() {
  DropView();
  m_isInterluding = m_isOutOfLevel = false;
  m_CurrentSceneType = SceneType::Download;
}

}  // namespace app
