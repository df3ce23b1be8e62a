/*
 * Places a bubble beside its target and closes it with a tap outside it. PlaceAt keeps the data
 * and lets the layout settle before Place measures; Tick places again when the size changes and
 * watches for the tap. A tap on the target is noted in s_closed, which all bubbles share, so that
 * WasClosedBy can refuse the click that follows.
 */
#include "ui/popups/UITipsBase.h"

#include <algorithm>

#include "engine/input/GameInput.h"
#include "engine/loop/Task.h"
#include "engine/ui/Layout.h"
#include "ui/popups/PlaceIn.h"

namespace ui {
namespace {

using engine::Rect;
using engine::Vec2;

constexpr float kSide = 20;    // that stays free at the edges of the screen
constexpr float kCorner = 70;  // of the bubble, where no arrow can stand

struct {
  // Only compared with, never followed, so it may outlive its node.
  const void* target = nullptr;
  int touch = 0;
} s_closed;

// Its button answers as the finger is lifted, however long that takes.
engine::Task<> ForgetOnceLifted(int touch) {
  co_await engine::Until([] { return !engine::GameInput::IsHeld(); });
  co_await engine::NextFrame();
  // A later tap has raised the number, and its target must not be forgotten by this older wait.
  if (s_closed.touch == touch) s_closed.target = nullptr;
}

Rect OnScreen(const engine::RectTransform& rectangle) {
  const auto* canvas = rectangle.GetNode().GetInParent<engine::Canvas>();
  const auto corners = rectangle.WorldCorners();
  const Vec2 low = canvas->WorldToScreen(corners[0]), high = canvas->WorldToScreen(corners[2]);
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

}  // namespace

bool UITipsBase::WasClosedBy(const UITipsBaseData& data) {
  return data.AttachRect && data.AttachRect.Get() == s_closed.target;
}

void UITipsBase::PlaceAt(const UITipsBaseData& data) {
  m_place = data;
  m_hasTarget = bool(data.AttachRect);
  engine::Layout::Settle();  // the bubble is as large as what it says
  if (m_hasTarget) Place();
}

void UITipsBase::Place() {
  UIViewTips& tips = Tips();
  const Vec2 size = m_size = tips.ViewRect->Size();
  const Rect target = PlaceIn(tips, *m_place.AttachRect);
  Rect room =
      PlaceIn(tips, m_place.LimitRect ? *m_place.LimitRect : *engine::RectTransform::Of(tips.GetNode()));
  room = {room.x + kSide, room.y + kSide, room.width - 2 * kSide, room.height - 2 * kSide};

  const float needed = size.y + m_place.ArrowLength, below = target.y - room.y,
              above = room.Top() - target.Top();
  bool isBelow = m_place.ArrowDirection == EArrowDirection::Up;
  // The bubble changes sides only if it doesn't fit and the other side has more room. With 250
  // needed, 180 below and 600 above it goes above; with 100 above it stays below.
  if ((isBelow ? below : above) < needed && (isBelow ? above : below) > (isBelow ? below : above)) {
    isBelow = !isBelow;
  }
  const Vec2 tip{target.Center().x, isBelow ? target.y : target.Top()};
  const float half = size.x / 2, left = room.x + half - tip.x, right = room.Right() - half - tip.x;
  // Shifts the bubble as little as keeps it in the room, or to the middle if it is wider than
  // that; the arrow's limit has the last word. At a width of 400, a room from 20 to 1060 and a tip
  // at 100, left is 120, the limit is 130 and the shift is 120.
  const float aside = std::clamp(left > right ? (left + right) / 2 : std::clamp(0.0f, left, right),
                                 kCorner - half, half - kCorner);
  tips.Card->GetNode().SetLocalPosition({tip.x, tip.y, 0});
  tips.ViewRect->GetNode().SetLocalPosition(
      {aside, (m_place.ArrowLength + size.y / 2) * (isBelow ? -1.0f : 1.0f), 0});
  tips.ArrowUp.SetActive(isBelow);
  tips.ArrowDown.SetActive(!isBelow);
}

// The touch itself goes on to whatever lies there.
void UITipsBase::Tick() {
  if (m_hasTarget && !IsSeen(m_place.AttachRect)) return Destroy();
  if (m_hasTarget && Tips().ViewRect->Size() != m_size) Place();  // its text has found its lines
  const engine::PointerFrame& pointer = engine::GameInput::Frame();
  if (!m_isTapOver) {
    m_isTapOver = !pointer.Down && !pointer.IsHeld;
    return;
  }
  if (!pointer.Down) return;
  const engine::Vec3 at = engine::GameInput::Position();
  if (OnScreen(*Tips().ViewRect).Contains({at.x, at.y})) return;
  const bool isTarget = m_hasTarget && OnScreen(*m_place.AttachRect).Contains({at.x, at.y});
  s_closed = {isTarget ? m_place.AttachRect.Get() : nullptr, s_closed.touch + 1};
  if (isTarget) ForgetOnceLifted(s_closed.touch).Start();
  Destroy();
}

bool UITipsBase::AndroidBackPressed() {
  Destroy();
  return true;
}

}  // namespace ui
