/*
 * Queues events as they arrive and lets each frame take them from the front, until one would
 * contradict what the frame already shows. That one and all behind it wait for the next frame, so
 * the order is kept and a quick tap still shows as a press and then a release. NextFrame first
 * clears the marks of the last frame and then fills in the new ones. Feeding an event alone
 * changes nothing that can be asked here.
 */
#include "engine/input/Input.h"

#include <algorithm>
#include <array>
#include <deque>

namespace engine {
namespace {

constexpr int kButtons = 3;
constexpr size_t kKeys = size_t(Key::Count);

// A key or button within one frame.
struct Switch {
  bool down = false, held = false, up = false;
  void Forget() { down = up = false; }
};

struct InputState {
  std::deque<WindowEvent> waiting;
  std::vector<Touch> touches;
  std::vector<WindowEvent> typed;
  std::array<Switch, kButtons> buttons;
  std::array<Switch, kKeys> keys;
  Vec2 mouse, scroll;
  bool allowMultiTouch = true, hasMouse = false;
};
InputState s_input;

// The pointer is good only until the list of touches grows or shrinks.
Touch* FindTouch(int id) {
  auto at = std::find_if(s_input.touches.begin(), s_input.touches.end(),
                         [id](const Touch& t) { return t.id == id; });
  return at == s_input.touches.end() ? nullptr : &*at;
}

// Each of these takes one event into the frame; false when this frame has already told another story of the
// same finger, button or key, and the event has to wait for the next.
bool Press(Switch& button, bool down) {
  // A button tells one change a frame: down, up and down fed together show in three frames.
  if (button.down || button.up) return false;
  if (button.held == down) return true;  // told twice, or released elsewhere
  button.held = down;
  (down ? button.down : button.up) = true;
  return true;
}

bool TakeMouse(const WindowEvent& event) {
  using Kind = WindowEvent::Kind;
  const bool changed = std::any_of(s_input.buttons.begin(), s_input.buttons.end(),
                                   [](const Switch& b) { return b.down || b.up; });
  if (event.kind == Kind::PointerMove) {
    if (changed && event.position != s_input.mouse) return false;  // a press or release stays where it was
    s_input.mouse = event.position;
    return true;
  }
  if (event.kind == Kind::PointerCancel) {
    // Held buttons end without `up`, so a cancel isn't taken for a release.
    for (Switch& button : s_input.buttons) button = {};
    return true;
  }
  // Other buttons count as taken; false would leave the event at the front and block the queue for
  // good.
  if (event.button < 0 || event.button >= kButtons) return true;
  if (!Press(s_input.buttons[size_t(event.button)], event.kind == Kind::PointerDown)) return false;
  s_input.mouse = event.position;
  return true;
}

bool TakeTouch(const WindowEvent& event) {
  using Kind = WindowEvent::Kind;
  Touch* touch = FindTouch(event.pointer);
  if (event.kind == Kind::PointerDown) {
    if (touch) return !touch->IsOver();  // its number is free only in the next frame
    // With one finger allowed, a second is ignored for as long as the first is down, but waits a
    // frame if the first ended in this one.
    if (!s_input.allowMultiTouch && !s_input.touches.empty()) return !s_input.touches.front().IsOver();
    s_input.touches.push_back({event.pointer, TouchPhase::Began, event.position, {}});
    return true;
  }
  if (!touch || touch->IsOver()) return true;  // a finger that was not to be seen
  // A finger shows as Began for a whole frame, at the place where it came down; its moves and its
  // release come after.
  if (touch->phase == TouchPhase::Began) return false;
  // Several moves add up in one frame: from 10 to 14 to 19 gives a delta of 9.
  touch->delta += event.position - touch->position;
  touch->position = event.position;
  if (event.kind == Kind::PointerUp) {
    touch->phase = TouchPhase::Ended;
  } else if (event.kind == Kind::PointerCancel) {
    touch->phase = TouchPhase::Canceled;
  } else if (touch->delta != Vec2()) {
    touch->phase = TouchPhase::Moved;
  }
  return true;
}

bool Take(const WindowEvent& event) {
  using Kind = WindowEvent::Kind;
  switch (event.kind) {
    case Kind::PointerDown:
    case Kind::PointerMove:
    case Kind::PointerUp:
    case Kind::PointerCancel:
      s_input.hasMouse = event.pointer == WindowEvent::Mouse;
      return s_input.hasMouse ? TakeMouse(event) : TakeTouch(event);
    case Kind::Wheel:
      s_input.scroll += event.scroll;
      return true;
    case Kind::KeyDown:
    case Kind::KeyUp: {
      const bool down = event.kind == Kind::KeyDown;
      Switch& key = s_input.keys[size_t(event.key)];
      // The back key shows a single change per frame. Others may have down and up set together,
      // with held as the last event left it.
      if (event.key == Key::Back) {
        if (!event.repeated && !Press(key, down)) return false;
      } else if (!event.repeated) {  // what is typed is read in order, however much comes at once
        key.held = down;
        (down ? key.down : key.up) = true;
      }
      // Repeats are listed too, though they change no switch.
      if (down) s_input.typed.push_back(event);
      return true;
    }
    case Kind::Text:
    case Kind::Composition:
      s_input.typed.push_back(event);
      return true;
    default:
      return true;
  }
}

struct WindowListener {
  void OnWindowEvent(const WindowEvent& event) { Input::Feed(event); }
} s_windowListener;

}  // namespace

void Input::Start() { Window::Events().Add(On<&WindowListener::OnWindowEvent>(&s_windowListener)); }

void Input::Feed(const WindowEvent& event) { s_input.waiting.push_back(event); }

void Input::NextFrame() {
  // Finished touches were seen for one frame and go now, which also frees their number for a
  // finger that waits.
  std::erase_if(s_input.touches, [](const Touch& touch) { return touch.IsOver(); });
  for (Touch& touch : s_input.touches) {
    touch.phase = TouchPhase::Stationary;
    touch.delta = {};
  }
  for (Switch& button : s_input.buttons) button.Forget();
  for (Switch& key : s_input.keys) key.Forget();
  s_input.typed.clear();
  s_input.scroll = {};
  while (!s_input.waiting.empty() && Take(s_input.waiting.front())) s_input.waiting.pop_front();
  if (!s_input.touches.empty()) s_input.mouse = s_input.touches[0].position;
}

const std::vector<Touch>& Input::Touches() { return s_input.touches; }
bool Input::AllowMultiTouch() { return s_input.allowMultiTouch; }
// Fingers already down stay; only later ones are refused.
void Input::SetAllowMultiTouch(bool allow) { s_input.allowMultiTouch = allow; }

bool Input::HasMouse() { return s_input.hasMouse; }
Vec2 Input::MousePosition() { return s_input.mouse; }
Vec2 Input::MouseScroll() { return s_input.scroll; }
// Here and below, at() throws std::out_of_range for a button other than 0 to 2.
bool Input::IsMouseDown(int button) { return s_input.buttons.at(size_t(button)).down; }
bool Input::IsMouseHeld(int button) { return s_input.buttons.at(size_t(button)).held; }
bool Input::IsMouseUp(int button) { return s_input.buttons.at(size_t(button)).up; }

bool Input::IsKeyDown(Key key) { return s_input.keys[size_t(key)].down; }

bool Input::IsAnyHeld() {
  // Fingers count as well, unless they ended in this frame.
  auto held = [](const Switch& button) { return button.held; };
  return std::any_of(s_input.touches.begin(), s_input.touches.end(),
                     [](const Touch& touch) { return !touch.IsOver(); }) ||
         std::any_of(s_input.buttons.begin(), s_input.buttons.end(), held) ||
         std::any_of(s_input.keys.begin(), s_input.keys.end(), held);
}

const std::vector<WindowEvent>& Input::Typed() { return s_input.typed; }

// Events still waiting are dropped and several fingers are allowed again; the listener on the
// window stays.
void Input::Reset() { s_input = InputState(); }

}  // namespace engine
