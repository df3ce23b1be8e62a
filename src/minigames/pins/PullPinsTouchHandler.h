#pragma once
// Pulls the pin under the finger: by a tap when it is let go, by any quick movement at once. In the fixed step, so that the same
// touches pull at the same moment at any frame rate.
#include "engine/draw/Camera.h"
#include "minigames/pins/DefaultPin.h"

namespace minigames {

class PullPinsTouchHandler {
 public:
  void OnStart(engine::Node& level, engine::Camera& camera);
  void Update();
  void OnQuit() { *this = {}; }

 private:
  void CheckClickedTiled(engine::Vec2 at);
  void CheckTiledDrag(engine::Vec2 at);
  void OnDoClick();

  engine::Ref<engine::Node> m_level;
  engine::Ref<engine::Camera> m_camera;
  engine::Ref<DefaultPin> m_pin;  // of this press, until it was pulled
  engine::Vec2 m_lastAt;
  int m_pointerCancelVersion = 0;
};

}  // namespace minigames
