#pragma once
// Plays the game with a controller: the left stick moves a cursor, the confirm button presses there as a
// finger does, cancel is the back key, the right stick scrolls, the shoulders zoom. A touch or the mouse
// takes over at once. Everybody else sees a mouse.
#include <string>

#include "engine/window/Gamepad.h"

namespace engine {

struct GamepadPointerSettings {
  bool Enabled = true;
  float DeadZone = 0.2f;     // of both sticks
  float CursorSpeed = 1.2f;  // at full tilt, in widths of the page a second
  float ScrollSpeed = 20;    // notches of the wheel a second
};

struct GamepadPointerState {
  bool Active = false;  // the controller is in charge
  bool CursorVisible = false;
  bool Down = false, IsHeld = false, Up = false;  // the press, as of this frame
  bool Back = false;
  Vec2 Position, Delta;  // pixels
  Vec2 Scroll;           // notches
  float Zoom = 0;
  int CancelVersion = 0;  // raised by every cancel

  // `physicalInput`: a finger or the mouse was used in this frame.
  void Tick(const GamepadInputSample& sample, const GamepadPointerSettings& settings, const Rect& bounds,
            float seconds, bool physicalInput);
  void Cancel();  // what is held counts again once it was released
  static Vec2 DeadZone(Vec2 value, float threshold);

 private:
  void FollowViewport(const Rect& bounds);
  bool m_confirm = false, m_cancel = false;  // held in the last reading
  bool m_waitForRelease = false;
  std::string m_device;
  Rect m_viewport;
};

class GamepadPointerService {
 public:
  static const GamepadPointerState& State();
  static GamepadPointerSettings& Settings();
  static void SetSource(IGamepadInputSource* source);  // not owned; null: the system's controller
  static IGamepadInputSource& Source();
  static inline Rect (*Viewport)() = nullptr;  // where the cursor lives; without it the whole window

  static void EnsureCreated();
  static void Tick();    // GameInput::Tick does it
  static void Cancel();  // somebody took the pointer away
  static void Reset();
};

}  // namespace engine
