#pragma once
// Carries the player between home and a level: a view closes over the screen, the application changes its
// state behind it, and the view opens again once the new state says that it is ready.
//
//   Start → the view closes → GetNextState's state builds its screen → Finish → the view opens → its OnRender
#include <chrono>
#include <string>

#include "app/AppStateManager.h"
#include "assets/AssetManager.h"
#include "engine/loop/Cancel.h"

namespace app {

class UIGameLoading;

enum class SceneType { Download, Loading, NormalGame, MiniGames, FogExploration };

class LoadingManager : public core::SingletonBase<LoadingManager> {
 public:
  // Ignored while a switch runs. Without a goal it leads from home into the chosen level, and from elsewhere home.
  void Start(SceneType sceneType, ENState goal = ENState::enNone);
  void Finish(SceneType sceneType);  // by the state that was reached
  ENState GetNextState(ENState lastState);
  void SwitchNextState();
  bool IsInterluding() const { return m_isInterluding; }
  std::string GetCurrentMonoName() const;  // of the view while it is shown; else empty
  void OnAddLevelOutLoadingEndEvent();     // home again after a level; reported once for each player
  void Reset();                            // for tests

  // Whether a view is shown between home and a level. Quick devices can do without one.
  bool ShowsViewIntoLevel = true, ShowsViewOutOfLevel = true;

 private:
  void ShowView();
  void OnInterludeFinished();
  void DropView();
  engine::Task<> ReleaseFogViewLater(engine::CancelToken owner);

  assets::EntityObject m_entity;
  engine::Ref<UIGameLoading> m_view;
  SceneType m_CurrentSceneType = SceneType::Download;
  ENState m_goal = ENState::enNone;
  bool m_isInterluding = false, m_isNeedShowLoadingView = false, m_isOutOfLevel = false;
  std::chrono::steady_clock::time_point m_StartTime;
  engine::CancelSource m_fogLoadingRelease;
};

}  // namespace app
