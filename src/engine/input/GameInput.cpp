#include "engine/input/GameInput.h"

#include <utility>

#include "engine/input/GamepadPointer.h"
#include "engine/input/Input.h"
#include "engine/input/PointerSources.h"
#include "engine/loop/Loop.h"
#include "engine/ui/EventSystem.h"

namespace engine {
namespace {

struct State {
  PointerInputState pointer;
  LegacyPointerInputSource physical;
  PointerFrameBuffer frames;
  FixedPointerInput fixed;
  bool back = false, stepBack = false;
  bool backWaits = false;  // for a step to see it
  HandlerList<> canceled;
};
State s;

void NotifyCanceled() {
  s.frames.Clear();
  s.fixed.Cancel(s.frames.DroppedThroughSequence(), s.pointer.Frame);
  EventSystem::CancelAll();
  s.canceled.Notify("Canceled");
}

void BufferPointerFrame(const PointerFrame& frame) {
  if (frame.Up && frame.Delta != Vec2()) {
    // The way to the place of the release comes first, so that a swipe is seen before it ends.
    PointerFrame moved = frame.WithoutEdges();
    moved.IsHeld = true;
    moved.TouchMoved = frame.TouchCount > 0;
    s.frames.Append(moved);
  }
  if (frame.Up || frame.Down || frame.Canceled || frame.IsHeld || frame.AnyPointerPressed) {
    s.frames.Append(frame);
  }
}

struct Listener {
  void OnPause(bool paused) {
    if (paused) GameInput::Cancel();
  }
  void OnFocus(bool focused) {
    if (!focused) GameInput::Cancel();
  }
} s_listener;

}  // namespace

const PointerFrame& GameInput::Frame() { return Loop::IsInStep() ? s.fixed.Frame : s.pointer.Frame; }

bool GameInput::BackPressed() { return Loop::IsInStep() ? s.stepBack : s.back; }

void GameInput::SetAllowMultiTouch(bool allow) {
  if (allow == Input::AllowMultiTouch()) return;
  Cancel();
  Input::SetAllowMultiTouch(allow);
}

void GameInput::Cancel() {
  GamepadPointerService::Cancel();
  s.pointer.Cancel();
  NotifyCanceled();
}

int GameInput::CancelVersion() { return s.pointer.CancelVersion; }
bool GameInput::IsCancelingPointer() { return EventSystem::IsCancelling(); }
HandlerList<>& GameInput::Canceled() { return s.canceled; }

void GameInput::EnsureCreated() {
  Input::Start();
  GamepadPointerService::EnsureCreated();
  Loop::PauseChanged().Add(On<&Listener::OnPause>(&s_listener));
  Loop::FocusChanged().Add(On<&Listener::OnFocus>(&s_listener));
}

void GameInput::Tick() {
  GamepadPointerService::Tick();
  Input::NextFrame();
  s.back = Input::IsKeyDown(Key::Back);
  if (s.back) s.backWaits = true;
  const int version = s.pointer.CancelVersion;
  s.pointer.Tick(s.physical.Read(), 0);
  if (s.pointer.CancelVersion != version) NotifyCanceled();
  BufferPointerFrame(s.pointer.Frame);
}

void GameInput::TickFixed() {
  s.stepBack = std::exchange(s.backWaits, false);
  if (!s.fixed.Advance(s.frames, s.pointer.Frame)) Cancel();
}

void GameInput::Reset() {
  s = State();
  Input::Reset();
  GamepadPointerService::Reset();
  EventSystem::Reset();
}

}  // namespace engine
