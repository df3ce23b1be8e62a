#pragma once
// What fingers, mouse and keys did, one frame at a time. Events are collected as they arrive, from the
// window, from a recording or from code, and each frame takes as many of them as one frame can tell: a finger
// that came down and went up again between two frames is down in the one and up in the next.
//
// Game code asks GameInput; this is where GameInput and the interface get it from.
#include <vector>

#include "engine/base/Math.h"
#include "engine/window/Window.h"

namespace engine {

enum class TouchPhase { Began, Moved, Stationary, Ended, Canceled };

struct Touch {
  int id = 0;  // the finger's number
  TouchPhase phase = TouchPhase::Stationary;
  Vec2 position, delta;  // pixels; since the last frame
  bool IsOver() const { return phase == TouchPhase::Ended || phase == TouchPhase::Canceled; }
};

class Input {
 public:
  static void Start();  // listens to the window from now on
  static void Feed(const WindowEvent& event);
  static void NextFrame();  // takes the events of the coming frame

  static const std::vector<Touch>& Touches();  // the first finger first
  static bool AllowMultiTouch();
  static void SetAllowMultiTouch(bool allow);  // false: a second finger is not seen

  static bool HasMouse();               // it was used later than any finger
  static Vec2 MousePosition();          // the first finger's place while there is one
  static Vec2 MouseScroll();            // notches in this frame
  static bool IsMouseDown(int button);  // it went down in this frame
  static bool IsMouseHeld(int button);
  static bool IsMouseUp(int button);

  static bool IsKeyDown(Key key);
  static bool IsAnyHeld();                         // a key or a mouse button
  static const std::vector<WindowEvent>& Typed();  // letters and keys of this frame, in order

  static void Reset();
};

}  // namespace engine
