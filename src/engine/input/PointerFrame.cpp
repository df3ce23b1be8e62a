/*
 * Turns device readings into one pointer and carries its frames, numbered in order, to a reader
 * that takes them one by one. PointerInputState::Tick compares each sample with the one before and
 * cancels a press that changes device or finger. PointerFrameBuffer numbers what is appended and
 * merges uneventful neighbours. FixedPointerInput keeps its own cursor into that buffer; once it
 * has missed frames, Advance refuses until Cancel moves the cursor on.
 */
#include "engine/input/PointerFrame.h"

namespace engine {

PointerFrame PointerFrame::WithoutEdges() const {
  PointerFrame frame = *this;
  frame.Down = frame.Up = frame.Canceled = frame.TouchMoved = false;
  frame.AnyPointerPressed = frame.SecondaryTouchBegan = false;
  frame.ZoomDelta = frame.PinchDelta = 0;
  return frame;
}

// ---------------------------------------------------------------- buffer

void PointerFrameBuffer::Append(PointerFrame frame) {
  auto hasEdge = [](const PointerFrame& f) { return f.Down || f.Up || f.Canceled || f.AnyPointerPressed; };
  frame.Sequence = ++m_sequence;
  if (!m_frames.empty() && !hasEdge(frame) && !hasEdge(m_frames.back())) {
    // The merged frame takes the newer number, so a reader that has already seen the older one
    // still gets this one.
    m_frames.back() = frame;  // a finger that rests or moves takes one place, however long
    return;
  }
  m_frames.push_back(frame);
  if (m_frames.size() > size_t(MaxFrameCount)) {
    // When frame 129 arrives in a full buffer, frame 1 goes and m_dropped becomes 1. A cursor at 0
    // has then missed something, a cursor at 1 has not.
    m_dropped = m_frames.front().Sequence;
    m_frames.erase(m_frames.begin());
  }
}

bool PointerFrameBuffer::TryRead(int64_t& cursor, PointerFrame& frame) const {
  for (const PointerFrame& stored : m_frames) {
    if (stored.Sequence <= cursor) continue;
    frame = stored;
    cursor = stored.Sequence;
    return true;
  }
  return false;
}

void PointerFrameBuffer::Clear() {
  m_frames.clear();
  // The numbering goes on, so old cursors stay comparable, and a reader that had not caught up
  // learns of the loss.
  m_dropped = m_sequence;
}

// ---------------------------------------------------------------- fixed steps

bool FixedPointerInput::Advance(const PointerFrameBuffer& buffer, const PointerFrame& current) {
  if (m_cursor < buffer.DroppedThroughSequence()) return false;
  // With nothing new to read, a held pointer stays held, but its press isn't seen twice.
  if (!buffer.TryRead(m_cursor, Frame)) Frame = current.WithoutEdges();
  return true;
}

void FixedPointerInput::Cancel(int64_t boundary, const PointerFrame& current) {
  m_cursor = boundary;
  Frame = current;
}

// ---------------------------------------------------------------- one pointer from many devices

void PointerInputState::Tick(const PointerSample& sample, int externalCancelVersion) {
  const bool sourceChanged = m_initialized && (sample.Device != m_device || sample.TouchId != m_touchId);
  const bool wasHeld = Frame.IsHeld;
  const bool needsCancel =
      externalCancelVersion != m_externalCancelVersion || sample.Frame.Canceled || (sourceChanged && wasHeld);
  const bool canceled = needsCancel || m_pendingCancel;
  // A Cancel called since the last Tick has already raised CancelVersion; this keeps one cancel
  // from counting twice.
  if (needsCancel && !m_pendingCancel) Cancel();

  // What is held through a cancel or a change of device stays unseen until it is released or pressed anew.
  if (sourceChanged) m_waitForRelease = sample.Frame.IsHeld && !sample.Frame.Down;
  if (!sample.Frame.IsHeld) m_waitForRelease = false;

  Frame = sample.Frame;
  if (m_waitForRelease) {
    Frame.Down = Frame.IsHeld = Frame.TouchMoved = Frame.AnyPointerPressed = Frame.Up = false;
  }
  Frame.Canceled = canceled;
  // wasHeld is what the game saw, so a press hidden by m_waitForRelease ends without an Up.
  Frame.Up = Frame.Up && wasHeld && !sourceChanged && !canceled;
  m_initialized = true;
  m_device = sample.Device;
  m_touchId = sample.TouchId;
  m_externalCancelVersion = externalCancelVersion;
  m_pendingCancel = false;
}

void PointerInputState::Cancel() {
  ++CancelVersion;
  m_waitForRelease = m_pendingCancel = true;
  const Vec2 position = Frame.Position;
  Frame = {};
  Frame.Position = position;
  Frame.Canceled = true;
}

}  // namespace engine
