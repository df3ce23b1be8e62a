#pragma once
// Starts the game's long-lived parts in their order, hands the engine's steps and frames on to them, and
// looks after pause and quit. Each of the lists in AppFacade.cpp is a fixed order: a subsystem that arrives
// adds its line at its place.
#include <functional>
#include <optional>

#include "app/EventsListener.h"
#include "core/SingletonBase.h"
#include "engine/draw/Camera.h"
#include "engine/loop/Task.h"
#include "engine/scene/Node.h"

namespace app {

class AppFacade : public core::SingletonBase<AppFacade> {
 public:
  engine::Task<> OnStart();                     // after Engine::Start
  bool IsInited() const { return m_isInited; }  // the player's data is there
  bool IsQuit = false;                          // in the background
  std::function<void()> BeforePlayerIsRead;     // what is kept of him is there; a trial may change it
  bool LetsSheetsComeLater = true;  // once the player sees something; not where a picture is taken

  engine::Camera* Camera2D() const { return m_camera.Get(); }  // looks at the board
  engine::Node* SceneRoot() const { return m_scene.Get(); }    // of the board

  void OnPause(bool isPause);
  void OnAppQuit();
  void OnApplyDataEnd();

 private:
  void CreateScene();
  void OnUpdate();
  void OnFixedUpdate();
  void OnFocus(bool isFocused);
  void OnAppBackground();
  void OnAppForeground();
  void OnTimeKnown();

  std::optional<EventsListener> m_eventsListener;
  engine::Ref<engine::Node> m_scene;
  engine::Ref<engine::Camera> m_camera;
  bool m_isInited = false;
};

}  // namespace app
