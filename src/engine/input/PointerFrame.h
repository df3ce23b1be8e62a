#pragma once
// The one pointer that game code sees, frame by frame, and the buffer that carries its frames from the drawn
// frames to the fixed steps.
#include <cstdint>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

struct PointerFrame {
  int64_t Sequence = 0;  // given by the buffer; 0 when it never was in one
  Vec2 Position;         // pixels from the lower left corner
  bool Down = false;
  bool IsHeld = false;
  bool Up = false;  // never together with Canceled
  bool Canceled = false;
  bool TouchMoved = false;
  int TouchCount = 0;              // 0 for a mouse
  bool AnyPointerPressed = false;  // any finger or mouse button went down
  bool AnyKey = false;             // some key or button is held
  bool PressCapturedByUI = false;  // nobody sets it yet: a gamepad looks like a mouse
  bool DownOnUI = false;           // on the interface, which may be gone by the step that sees it
  bool HasSecondaryTouch = false;
  bool SecondaryTouchBegan = false;
  bool TouchesOverUI = false;  // with two fingers: one of them is over the interface
  Vec2 Delta;
  float ZoomDelta = 0;   // of the wheel
  float PinchDelta = 0;  // pixels by which two fingers moved apart
  bool operator==(const PointerFrame&) const = default;

  PointerFrame WithoutEdges() const;  // what lasts, without what happened in this very frame
};

enum class PointerDevice { Mouse, Touch, Virtual };  // Virtual: the cursor of a gamepad

struct PointerSample {
  PointerDevice Device = PointerDevice::Mouse;
  int TouchId = 0;
  PointerFrame Frame;
};

class PointerFrameBuffer {
 public:
  static constexpr int MaxFrameCount = 128;
  void Append(PointerFrame frame);
  bool TryRead(int64_t& cursor, PointerFrame& frame) const;  // the oldest after the cursor
  void Clear();
  int64_t Sequence() const { return m_sequence; }               // the last number given
  int64_t DroppedThroughSequence() const { return m_dropped; }  // what is gone, read or not

 private:
  std::vector<PointerFrame> m_frames;
  int64_t m_sequence = 0, m_dropped = 0;
};

// Replays the buffer, one frame for each fixed step.
class FixedPointerInput {
 public:
  PointerFrame Frame;
  bool Advance(const PointerFrameBuffer& buffer, const PointerFrame& current);  // false: frames were lost
  void Cancel(int64_t boundary, const PointerFrame& current);

 private:
  int64_t m_cursor = 0;
};

// Turns the readings of changing devices into one pointer with clean presses and releases.
class PointerInputState {
 public:
  PointerFrame Frame;
  int CancelVersion = 0;  // raised by every cancel
  void Tick(const PointerSample& sample, int externalCancelVersion);
  void Cancel();

 private:
  PointerDevice m_device = PointerDevice::Mouse;
  int m_touchId = 0, m_externalCancelVersion = 0;
  bool m_initialized = false, m_waitForRelease = false, m_pendingCancel = false;
};

}  // namespace engine
