/*
 * Keeps one state current and passes the engine's ticks on to it. SwitchState makes sure the
 * wanted object exists, tells the old state it is left, and lets SwitchPityGameState put the new
 * one in place and start it. The map owns the state objects, while the current state is a bare
 * pointer to one of them, so the two have to be cleared together.
 */
#include "app/AppStateManager.h"

#include "app/states/GameState.h"
#include "app/states/LoadingState.h"
#include "app/states/LoginState.h"
#include "app/states/MainState.h"
#include "app/states/MiniGamesState.h"
#include "app/states/PrepareState.h"
#include "app/states/StartStates.h"
#include "exploration/FogExplorationState.h"

namespace app {
namespace {

// Values without a case, such as enNone and enEditor, give null, and the switch is then refused.
// enDownload and enLoading share a class but not an object, as the map keeps one per value.
std::unique_ptr<IState> MakeState(ENState state) {
  switch (state) {
    case ENState::enDownload:
    case ENState::enLoading:
      return std::make_unique<LoadingState>();
    case ENState::enHotfix:
      return std::make_unique<HotfixState>();
    case ENState::enLogin:
      return std::make_unique<LoginState>();
    case ENState::enMain:
      return std::make_unique<MainState>();
    case ENState::enStartGame:
      return std::make_unique<StartState>();
    case ENState::enPrepare:
      return std::make_unique<PrepareState>();
    case ENState::enGamePlay:
      return std::make_unique<GameState>();
    case ENState::enGameLoading:
      return std::make_unique<GameLoadingState>();
    case ENState::enTest:
      return std::make_unique<TestState>();
    case ENState::enMiniGames:
      return std::make_unique<MiniGamesState>();
    case ENState::enRecordData:
      return std::make_unique<RecordDataState>();
    case ENState::enFogExploration:
      return std::make_unique<exploration::FogExplorationState>();
    default:
      return nullptr;
  }
}

}  // namespace

void StateBase::SwitchState(ENState state) { AppStateManager::Instance().SwitchState(state); }

// Asking for the state that is already current enters it again with itself as the last state, and
// OnExist doesn't run.
void AppStateManager::SwitchState(ENState state) {
  if (m_curState && m_curState->GetStateType() == state) return m_curState->OnEnter(m_curState);
  // Found out first, so that no state is left for one that doesn't exist.
  if (!OnCreateState(state)) return;
  // The old state is still the current one during this call.
  if (m_curState) m_curState->OnExist();
  SwitchPityGameState(state);
}

// Checks for the object itself because it can be called directly; coming from SwitchState, it
// finds the one just made.
void AppStateManager::SwitchPityGameState(ENState state) {
  if (!OnCreateState(state)) return;
  Entry& entry = m_stateMap[state];
  IState* last = std::exchange(m_curState, entry.state.get());
  // The flag is set before the state runs, so one that switches away within its OnInit gets
  // OnEnter when it comes back.
  if (std::exchange(entry.wasCurrent, true)) {
    m_curState->OnEnter(last);
  } else {
    m_curState->OnInit(last);
  }
}

// False when there is no such state.
bool AppStateManager::OnCreateState(ENState state) {
  // An object put in by SetState is found here and kept.
  Entry& entry = m_stateMap[state];
  if (!entry.state) entry.state = MakeState(state);
  return entry.state != nullptr;
}

void AppStateManager::OnUpdate() {
  // There is no current state before the first switch or after Clear.
  if (m_curState) m_curState->OnUpdate();
}
void AppStateManager::OnLateUpdate() {
  if (m_curState) m_curState->OnLateUpdate();
}
void AppStateManager::OnFixedUpdate() {
  if (m_curState) m_curState->OnFixedUpdate();
}

// The next switch after this makes new objects, which begin with OnInit again.
void AppStateManager::Clear() {
  m_curState = nullptr;
  m_stateMap.clear();
}

}  // namespace app
