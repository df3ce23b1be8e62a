/*
 * Moves a cursor with the controller's sticks and feeds the result to Input as mouse and key
 * events. Each tick compares the reading with the last one to find presses and releases, and the
 * service then turns the new state into events. After a cancel, a button still held counts for
 * nothing until it was seen released. Use of a finger or the mouse, noted from window events,
 * takes the pointer away at the next tick.
 */
#include "engine/input/GamepadPointer.h"

#include <algorithm>
#include <utility>

#include "engine/input/GameInput.h"
#include "engine/input/Input.h"
#include "engine/loop/Time.h"

namespace engine {

// ---------------------------------------------------------------- one frame

Vec2 GamepadPointerState::DeadZone(Vec2 value, float threshold) {
  const float length = value.Length();
  if (length <= threshold) return {};
  // What lies beyond the threshold is stretched to 0..1, so the speed grows from zero at the edge
  // instead of jumping: with a threshold of 0.2, a length of 0.6 gives 0.4 / 0.8 = 0.5.
  return value / length * Clamp01((length - threshold) / (1 - threshold));
}

void GamepadPointerState::Cancel() {
  ++CancelVersion;
  Active = CursorVisible = Down = IsHeld = Up = Back = false;
  Delta = Scroll = {};
  Zoom = 0;
  m_waitForRelease = true;
}

// The cursor keeps its place on the page, and what is held there ends.
void GamepadPointerState::FollowViewport(const Rect& bounds) {
  if (bounds == m_viewport) return;
  const bool isFirst = m_viewport.width <= 0 || m_viewport.height <= 0;
  // A cursor a quarter of the way across stays there: from x 100 on a page 400 wide it goes to 200
  // on one of 800.
  const Vec2 place = isFirst ? Vec2{0.5f, 0.5f}
                             : Vec2{(Position.x - m_viewport.x) / m_viewport.width,
                                    (Position.y - m_viewport.y) / m_viewport.height};
  if (Active || IsHeld) Cancel();
  m_viewport = bounds;
  Position = bounds.Min() + bounds.Size() * place;
}

void GamepadPointerState::Tick(const GamepadInputSample& sample, const GamepadPointerSettings& settings,
                               const Rect& bounds, float seconds, bool physicalInput) {
  Down = Up = Back = false;
  Delta = Scroll = {};
  Zoom = 0;
  const bool press = sample.Connected && sample.Confirm && !m_confirm;
  const bool back = sample.Connected && sample.Cancel && !m_cancel;
  // Kept up to date before the early returns below, so a button that went down while the mouse was
  // in charge isn't taken for a new press later.
  if (sample.Connected) {
    m_confirm = sample.Confirm;
    m_cancel = sample.Cancel;
    if (!sample.Confirm) m_waitForRelease = false;
  }
  FollowViewport(bounds);
  if (std::exchange(m_device, sample.Device) != sample.Device && (Active || IsHeld)) Cancel();
  if (physicalInput || !settings.Enabled || !sample.Connected) {
    if (Active || IsHeld) Cancel();
    CursorVisible = false;
    return;
  }
  const Vec2 move = DeadZone(sample.Move, settings.DeadZone);
  const Vec2 scroll = DeadZone(sample.Scroll, settings.DeadZone);
  Active = Active || move != Vec2() || scroll != Vec2() || press || back || sample.ZoomIn || sample.ZoomOut;
  CursorVisible = Active;  // some phones take their fingerprint sensor for a controller, which nobody uses
  if (!Active) return;

  // A page of 1080 by 1920, a CursorSpeed of 1.2 and a 60th of a second give 21.6 pixels.
  const float speed = std::min(bounds.width, bounds.height) * settings.CursorSpeed * seconds;
  const Vec2 before = Position, to = Position + move * speed;
  Position = {std::clamp(to.x, bounds.x, bounds.Right() - 1), std::clamp(to.y, bounds.y, bounds.Top() - 1)};
  // Taken after the clamp, so pushing against the edge gives no movement.
  Delta = Position - before;
  Down = press && !m_waitForRelease;
  // IsHeld is still that of the last tick here; were it set first, the release would never show.
  Up = IsHeld && !sample.Confirm;
  IsHeld = sample.Confirm && !m_waitForRelease;
  Back = back;
  Scroll = scroll * (settings.ScrollSpeed * seconds);
  Zoom = settings.ScrollSpeed * seconds * float(int(sample.ZoomIn) - int(sample.ZoomOut));
}

// ---------------------------------------------------------------- the one of the game

namespace {

struct Service {
  GamepadPointerState state;
  GamepadPointerSettings settings;
  WindowGamepad system;
  IGamepadInputSource* source = nullptr;
  bool physicalInput = false;
};
Service s_service;

struct PhysicalInputWatch {
  void OnWindowEvent(const WindowEvent& event) {
    using Kind = WindowEvent::Kind;
    // Counts every kind up to Wheel, so the order of that enum matters. What the controller feeds
    // goes straight to Input and doesn't pass here, or it would switch itself off.
    if (event.kind <= Kind::Wheel) s_service.physicalInput = true;
  }
} s_physicalInputWatch;

// The cursor moves while the game stands still, too.
float UnscaledDelta() { return Time::Scale() > 0 ? Time::Delta() / Time::Scale() : Time::RealDelta(); }

void Feed(WindowEvent::Kind kind) { Input::Feed({.kind = kind, .position = s_service.state.Position}); }

}  // namespace

const GamepadPointerState& GamepadPointerService::State() { return s_service.state; }
GamepadPointerSettings& GamepadPointerService::Settings() { return s_service.settings; }
void GamepadPointerService::SetSource(IGamepadInputSource* source) { s_service.source = source; }
IGamepadInputSource& GamepadPointerService::Source() {
  return s_service.source ? *s_service.source : s_service.system;
}
// Viewport isn't part of Service and stays set; the source goes back to the system's controller.
void GamepadPointerService::Reset() { s_service = Service(); }

void GamepadPointerService::EnsureCreated() {
  Window::Events().Add(On<&PhysicalInputWatch::OnWindowEvent>(&s_physicalInputWatch));
}

void GamepadPointerService::Cancel() {
  if (!s_service.state.Active && !s_service.state.IsHeld) return;
  const bool wasHeld = s_service.state.IsHeld;
  s_service.state.Cancel();
  if (wasHeld) Feed(WindowEvent::Kind::PointerCancel);
}

void GamepadPointerService::Tick() {
  using Kind = WindowEvent::Kind;
  const GamepadInputSample sample = Source().Read();
  const Vec2 page = Window::Size();
  const int version = s_service.state.CancelVersion;
  const bool wasHeld = s_service.state.IsHeld;
  s_service.state.Tick(sample, s_service.settings, Viewport ? Viewport() : Rect{0, 0, page.x, page.y},
                       UnscaledDelta(), std::exchange(s_service.physicalInput, false));
  // The tick has dropped a held press, and whoever follows it must hear of that. GameInput::Cancel
  // comes back to Cancel above, which finds IsHeld false and sends no second PointerCancel.
  if (s_service.state.CancelVersion != version && wasHeld) {
    Feed(Kind::PointerCancel);
    GameInput::Cancel();
  }
  if (!s_service.state.Active) return;
  if (s_service.state.Delta != Vec2() || s_service.state.Down) Feed(Kind::PointerMove);
  if (s_service.state.Down) Feed(Kind::PointerDown);
  if (s_service.state.Up) Feed(Kind::PointerUp);
  if (s_service.state.Back) {
    // Both are fed at once; Input shows the release of the back key a frame after the press.
    Input::Feed({.kind = Kind::KeyDown, .key = Key::Back});
    Input::Feed({.kind = Kind::KeyUp, .key = Key::Back});
  }
  const Vec2 wheel{-s_service.state.Scroll.x, s_service.state.Scroll.y + s_service.state.Zoom};
  if (wheel != Vec2()) {
    // Input takes no position from a wheel event, so the move has to say where it happens.
    Feed(Kind::PointerMove);
    Input::Feed({.kind = Kind::Wheel, .position = s_service.state.Position, .scroll = wheel});
  }
}

}  // namespace engine
