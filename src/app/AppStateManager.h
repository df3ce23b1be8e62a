#pragma once
// The application is always in one state: loading, at home, preparing a level, playing it. Each state object
// is made when it is first needed and kept.
//
//   AppStateManager::Instance().SwitchState(ENState::enMain);
//
// The new state is current before its OnEnter runs, and may switch on from there.
#include <map>
#include <memory>

#include "core/SingletonBase.h"

namespace app {

enum class ENState : int {
  enNone = 0,
  enDownload = 1,
  enLoading = 2,
  enHotfix = 3,
  enLogin = 4,
  enMain = 5,
  enStartGame = 6,  // the very first level, straight from the start
  enEditor = 7,
  enPrepare = 8,  // a level is built
  enGamePlay = 9,
  enGameLoading = 10,  // on the way into a level or out of it
  enTest = 11,
  enMiniGames = 12,
  enRecordData = 13,  // a level goes on that was cut off
  enFogExploration = 14,
};

class IState {
 public:
  virtual ~IState() = default;
  virtual ENState GetStateType() const = 0;
  virtual void OnEnter(IState* lastState) = 0;  // current again, or entered anew while current
  virtual void OnInit(IState* lastState) = 0;   // current for the first time
  virtual void OnExist() = 0;                   // no longer current
  virtual void OnFixedUpdate() = 0;
  virtual void OnRender() = 0;  // the interlude that led here has gone
  virtual void OnUpdate() = 0;
  virtual void OnLateUpdate() = 0;
};

// What states have in common; each overrides what it needs.
class StateBase : public IState {
 public:
  ENState GetStateType() const override { return ENState::enNone; }
  void OnInit(IState* lastState) override { OnEnter(lastState); }
  void OnEnter(IState*) override {}
  void OnRender() override {}
  void OnExist() override {}
  void OnUpdate() override {}
  void OnLateUpdate() override {}
  void OnFixedUpdate() override {}
  virtual void SwitchState(ENState state);
};

class AppStateManager : public core::SingletonBase<AppStateManager> {
 public:
  void OnStart() { SwitchState(ENState::enLoading); }
  void SwitchState(ENState state);
  void SwitchPityGameState(ENState state);  // without leaving the current one
  void OnUpdate();
  void OnFixedUpdate();
  void Clear();  // forgets all states, without a word to them
  void OnAppQuit() { Clear(); }

  IState* CurrentState() const { return m_curState; }
  ENState CurrentStateType() const { return m_curState ? m_curState->GetStateType() : ENState::enNone; }
  bool IsLoginState() const { return CurrentStateType() == ENState::enLogin; }
  bool IsMainState() const { return CurrentStateType() == ENState::enMain; }
  bool IsGamePlayState() const { return CurrentStateType() == ENState::enGamePlay; }
  bool IsMiniGamesState() const { return CurrentStateType() == ENState::enMiniGames; }

  // In place of the game's own state of this value. For tests.
  void SetState(ENState state, std::unique_ptr<IState> object) {
    m_stateMap[state] = {std::move(object), false};
  }

  // --- the game doesn't call these yet ---
  void OnLateUpdate();
  bool IsLoadingState() const { return CurrentStateType() == ENState::enLoading; }
  bool IsOutGameState() const { return IsMainState() || CurrentStateType() == ENState::enFogExploration; }

 private:
  struct Entry {
    std::unique_ptr<IState> state;
    bool wasCurrent = false;
  };
  bool OnCreateState(ENState state);
  std::map<ENState, Entry> m_stateMap;
  IState* m_curState = nullptr;
};

}  // namespace app
