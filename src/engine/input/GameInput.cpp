/*
 * Turns raw input into the pointer and back key that game code reads, once for the drawn frame and
 * once for each fixed step. Tick reads the frame and puts what matters into a buffer; TickFixed
 * takes it from there for the coming step, so a press between two steps isn't lost. Cancels end in
 * one routine that empties the buffer and tells the interface and the listeners.
 */
#include "engine/input/GameInput.h"

#include <utility>

#include "engine/input/GamepadPointer.h"
#include "engine/input/Input.h"
#include "engine/input/PointerSources.h"
#include "engine/loop/Loop.h"
#include "engine/ui/EventSystem.h"

namespace engine {
namespace {

struct GameInputState {
  PointerInputState pointer;
  LegacyPointerInputSource physical;
  PointerFrameBuffer frames;
  FixedPointerInput fixed;
  bool back = false, stepBack = false;
  bool backWaits = false;  // for a step to see it
  HandlerList<> canceled;
};
GameInputState s_gameInput;

void NotifyCanceled() {
  s_gameInput.frames.Clear();
  s_gameInput.fixed.Cancel(s_gameInput.frames.DroppedThroughSequence(), s_gameInput.pointer.Frame);
  EventSystem::CancelAll();
  s_gameInput.canceled.Notify("Canceled");
}

void BufferPointerFrame(const PointerFrame& frame) {
  if (frame.Up && frame.Delta != Vec2()) {
    // The way to the place of the release comes first, so that a swipe is seen before it ends.
    PointerFrame moved = frame.WithoutEdges();
    moved.IsHeld = true;
    moved.TouchMoved = frame.TouchCount > 0;
    s_gameInput.frames.Append(moved);
  }
  // Frames in which nothing is pressed, held or ended stay out, so the buffer doesn't fill with
  // idle ones.
  if (frame.Up || frame.Down || frame.Canceled || frame.IsHeld || frame.AnyPointerPressed) {
    s_gameInput.frames.Append(frame);
  }
}

struct Interruptions {
  void OnPause(bool paused) {
    if (paused) GameInput::Cancel();
  }
  void OnFocus(bool focused) {
    if (!focused) GameInput::Cancel();
  }
} s_interruptions;

}  // namespace

const PointerFrame& GameInput::Frame() {
  return Loop::IsInStep() ? s_gameInput.fixed.Frame : s_gameInput.pointer.Frame;
}

bool GameInput::BackPressed() { return Loop::IsInStep() ? s_gameInput.stepBack : s_gameInput.back; }

void GameInput::SetAllowMultiTouch(bool allow) {
  if (allow == Input::AllowMultiTouch()) return;
  Cancel();
  Input::SetAllowMultiTouch(allow);
}

void GameInput::Cancel() {
  GamepadPointerService::Cancel();
  s_gameInput.pointer.Cancel();
  NotifyCanceled();
}

int GameInput::CancelVersion() { return s_gameInput.pointer.CancelVersion; }
bool GameInput::IsCancelingPointer() { return EventSystem::IsCancelling(); }
HandlerList<>& GameInput::Canceled() { return s_gameInput.canceled; }

void GameInput::EnsureCreated() {
  Input::Start();
  GamepadPointerService::EnsureCreated();
  Loop::PauseChanged().Add(On<&Interruptions::OnPause>(&s_interruptions));
  Loop::FocusChanged().Add(On<&Interruptions::OnFocus>(&s_interruptions));
}

void GameInput::Tick() {
  // The controller feeds its events to Input, so it goes before NextFrame, or they would show a
  // frame late.
  GamepadPointerService::Tick();
  Input::NextFrame();
  s_gameInput.back = Input::IsKeyDown(Key::Back);
  if (s_gameInput.back) s_gameInput.backWaits = true;
  // Read after the controller's tick, which may have cancelled and told everybody already; only a
  // cancel made by the pointer's own tick is still to be passed on.
  const int version = s_gameInput.pointer.CancelVersion;
  s_gameInput.pointer.Tick(s_gameInput.physical.Read(), 0);
  if (s_gameInput.pointer.CancelVersion != version) NotifyCanceled();
  PointerFrame& frame = s_gameInput.pointer.Frame;
  frame.DownOnUI = frame.Down && EventSystem::IsOverInterface(frame.Position);
  BufferPointerFrame(frame);
}

void GameInput::TickFixed() {
  // A back press waits through drawn frames without a step, and then exactly one step sees it.
  s_gameInput.stepBack = std::exchange(s_gameInput.backWaits, false);
  if (!s_gameInput.fixed.Advance(s_gameInput.frames, s_gameInput.pointer.Frame)) Cancel();
}

void GameInput::Reset() {
  // Handlers added to Canceled go too.
  s_gameInput = GameInputState();
  Input::Reset();
  GamepadPointerService::Reset();
  EventSystem::Reset();
}

}  // namespace engine
