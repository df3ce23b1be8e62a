#pragma once
// Where the one pointer of a frame comes from: the first finger, or the mouse while no finger is there.
#include "engine/input/PointerFrame.h"

namespace engine {

class TouchPointerInputSource {
 public:
  PointerSample Read();  // there is a touch
  static bool HasTouchBegan();
  void ResetTouches() { m_wasMultiTouch = false; }

 private:
  bool m_wasMultiTouch = false;
};

class MousePointerInputSource {
 public:
  PointerSample Read();

 private:
  bool m_hasPosition = false;
  Vec2 m_position;
};

// Read once in every drawn frame, so that both keep track.
class LegacyPointerInputSource {
 public:
  PointerSample Read();

 private:
  TouchPointerInputSource m_touch;
  MousePointerInputSource m_mouse;
};

}  // namespace engine
