#pragma once
// The window that the game is played in, and the raw notices that come from it. There is at most one. Without
// any (headless runs) the game lives on a page of the size below, nothing is drawn and no notice comes.
//
//   Window::Open({.title = "Match"});
//   Window::Events().Add(On<&Input::OnWindowEvent>(&input));
//   while (!Loop::IsQuitting()) { Window::Pump(); Loop::RunFrame(seconds); Window::Present(); }
#include <string>

#include "engine/base/Handler.h"
#include "engine/base/Math.h"
#include "engine/window/Key.h"

namespace engine {

struct WindowEvent {
  enum class Kind {
    PointerDown,  // a mouse button or a finger
    PointerMove,
    PointerUp,
    PointerCancel,  // the phone took the finger away: no click
    Wheel,
    KeyDown,
    KeyUp,
    Text,         // letters typed, after StartTextInput
    Composition,  // letters not yet settled, shown underlined; empty ends it
    Focus,        // `on`: focused
    Pause,        // `on`: into the background
    Resize,
    LowMemory,
    Quit,  // the player closed the window
  };
  static constexpr int Mouse = -1;

  Kind kind;
  Vec2 position;        // pixels from the lower left corner
  Vec2 scroll;          // Wheel: notches, up and right positive
  int pointer = Mouse;  // Mouse, or the finger's number from 0; numbers are used again
  int button = 0;       // of the mouse: 0 left, 1 right, 2 middle
  Key key = Key::None;
  bool repeated = false;  // KeyDown: the key is held
  bool shift = false, control = false, alt = false;
  bool on = false;
  std::string text;
};

class Window {
 public:
  struct Options {
    std::string title = "Match";
    int width = 0, height = 0;  // pixels; 0: as large as the screen allows, upright. Offscreen: 1080 × 1920
    bool offscreen = false;     // drawn but never shown: pictures in tests, no display needed
    int frameRate = 60;         // at most so many pictures a second; offscreen there is no waiting
  };
  static void Open(const Options& options);  // throws std::runtime_error when nothing can be drawn here
  static void Close();
  static bool IsOpen();

  // Sends what has happened since the last call to Events, and tells Loop of pause, focus and quit.
  static void Pump();
  static HandlerList<WindowEvent>& Events();
  // The phone takes back the fingers that lie on it, for a gesture of its own: no tap follows. From any thread, before
  // the window's library is told of it.
  static void CancelFingers();
  // What was drawn becomes visible, unless nothing was; waits for the screen and the frame rate.
  static void Present(bool isNew = true);
  static void SetFrameRate(int perSecond);

  static Vec2 Size();                         // pixels; 1080 × 1920 when there is no window, unless set
  static void SetSize(Vec2 size);             // resizes the window, or the page of a headless run
  static Rect SafeArea();                     // pixels; free of the phone's notch and bars
  static void SetSafeArea(const Rect& area);  // by the phone's own layer; an empty one is the whole window

  static void StartTextInput(const Rect& field);  // the phone shows its keyboard; the field stays in sight
  static void StopTextInput();
  static std::string Clipboard();
  static void SetClipboard(const std::string& text);
  static void SetKeepAwake(bool awake);
  static void ShowMessage(const char* title, const char* text);  // of the system itself; until it is closed
};

}  // namespace engine
