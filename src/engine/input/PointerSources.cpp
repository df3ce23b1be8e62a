/*
 * Polls Input and fills one PointerSample for each read. Any touch takes precedence, and the mouse
 * is read only when the list of touches is empty. Both sources remember a little from one read to
 * the next, the touch source whether several fingers were down and the mouse source its last
 * position, so what they report depends on being read regularly.
 */
#include "engine/input/PointerSources.h"

#include <algorithm>

#include "engine/input/Input.h"
#include "engine/ui/EventSystem.h"

namespace engine {
namespace {

bool HasMouseBegan() { return Input::IsMouseDown(0) || Input::IsMouseDown(1) || Input::IsMouseDown(2); }

}  // namespace

bool TouchPointerInputSource::HasTouchBegan() {
  return std::any_of(Input::Touches().begin(), Input::Touches().end(),
                     [](const Touch& touch) { return touch.phase == TouchPhase::Began; });
}

PointerSample TouchPointerInputSource::Read() {
  const auto& touches = Input::Touches();
  // Throws on an empty list, so the caller checks for touches first.
  const Touch& first = touches.at(0);
  PointerSample sample{PointerDevice::Touch, first.id, {}};
  PointerFrame& frame = sample.Frame;
  frame.Position = first.position;
  frame.Delta = first.delta;
  frame.Down = first.phase == TouchPhase::Began;
  frame.IsHeld = !first.IsOver();
  frame.Up = first.phase == TouchPhase::Ended;
  frame.Canceled = first.phase == TouchPhase::Canceled;
  frame.TouchMoved = first.phase == TouchPhase::Moved;
  frame.TouchCount = int(touches.size());
  frame.AnyPointerPressed = HasTouchBegan() || HasMouseBegan();
  frame.AnyKey = Input::IsAnyHeld();
  if (touches.size() > 1) {
    const Touch& second = touches[1];
    frame.HasSecondaryTouch = true;
    // Judged by the count going from one to several, not by the phase of the second touch.
    frame.SecondaryTouchBegan = !m_wasMultiTouch;
    // Where the fingers were one reading ago. If they stood at x 110 and 190 and are now at 100
    // and 200, the distance grew from 80 to 100 and PinchDelta is 20.
    const Vec2 before = (first.position - first.delta) - (second.position - second.delta);
    frame.PinchDelta = (first.position - second.position).Length() - before.Length();
    frame.TouchesOverUI =
        EventSystem::IsOverInterface(first.position) || EventSystem::IsOverInterface(second.position);
  }
  m_wasMultiTouch = touches.size() > 1;
  return sample;
}

PointerSample MousePointerInputSource::Read() {
  // The defaults, Mouse and id 0, are the same in every reading, so successive mouse samples count
  // as one source.
  PointerSample sample;
  PointerFrame& frame = sample.Frame;
  frame.Position = Input::MousePosition();
  // The first reading has nothing to compare with and leaves Delta at zero.
  if (m_hasPosition) frame.Delta = frame.Position - m_position;
  m_position = frame.Position;
  m_hasPosition = true;
  frame.Down = Input::IsMouseDown(0);
  frame.IsHeld = Input::IsMouseHeld(0);
  frame.Up = Input::IsMouseUp(0);
  frame.AnyPointerPressed = HasMouseBegan();
  frame.AnyKey = Input::IsAnyHeld();
  frame.ZoomDelta = Input::MouseScroll().y;
  return sample;
}

PointerSample LegacyPointerInputSource::Read() {
  if (!Input::Touches().empty()) return m_touch.Read();
  // Without this, two fingers that land together after a pause would not count as a second touch
  // beginning.
  m_touch.ResetTouches();
  return m_mouse.Read();
}

}  // namespace engine
