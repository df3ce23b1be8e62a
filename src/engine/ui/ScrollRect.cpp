/*
 * Moves the content by changing its anchored position, and measures it in the viewport's space to
 * find where its ends are. While a finger drags, OnDrag places the content from where both were at
 * the start; OnLate then derives the velocity from how far it came. After letting go, OnLate uses
 * that velocity to glide or to spring back. WayBack is the common measure of the ends for
 * dragging, wheel and gliding. OnLate also reports each change of content or view, whoever caused
 * it.
 */
#include "engine/ui/ScrollRect.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/loop/Time.h"
#include "engine/ui/Canvas.h"

namespace engine {
namespace {

constexpr float kStandsStill = 1;   // units a second
constexpr float kSeenToMove = 100;  // below this a list looks as if it stood still

// How far a finger that is `over` beyond the end pulls the content with it: less and less.
float Rubber(float over, float view) {
  if (view <= 0) return 0;
  // Grows ever more slowly and stays below the view's length: in a view of 500, 100 beyond the end
  // gives about 50.
  const float way = (1 - 1 / (std::abs(over) * 0.55f / view + 1)) * view;
  return over < 0 ? -way : way;
}

// One step of a damped spring on its way to 0, which it reaches after about this long and doesn't pass.
float Spring(float from, float& speed, float time, float seconds) {
  const float omega = 2 / std::max(time, 0.0001f);
  const float decay = std::exp(-omega * seconds), pull = (speed + omega * from) * seconds;
  const float to = (from + pull) * decay;
  speed = (speed - omega * pull) * decay;
  // Within half a unit of the goal, or past it, the spring ends exactly at 0, so that it doesn't
  // creep on for ever.
  if (std::abs(to) > 0.5f && (to > 0) == (from > 0)) return to;
  speed = 0;
  return 0;
}

float& Along(Vec2& v, int axis) { return axis == 0 ? v.x : v.y; }
float Along(const Vec2& v, int axis) { return axis == 0 ? v.x : v.y; }

}  // namespace

// ViewRect falls back on this node's own rectangle and dereferences it, so there must be one.
void ScrollRect::OnAttached() { RectTransform::Ensure(GetNode()); }

RectTransform& ScrollRect::ViewRect() const { return viewport ? *viewport : *RectTransform::Of(GetNode()); }

Rect ScrollRect::ContentInView() const {
  if (!content) return {};
  const RectTransform& view = ViewRect();
  const Affine& world = content->GetNode().World();
  const Rect& rect = content->LocalRect();
  const std::optional<Vec2> a = view.ToLocal(world.Point(rect.Min()).XY());
  const std::optional<Vec2> b = view.ToLocal(world.Point(rect.Max()).XY());
  if (!a || !b) return {};
  // The corners may come out in either order when the content is mirrored against the view, hence
  // min and abs.
  return {std::min(a->x, b->x), std::min(a->y, b->y), std::abs(b->x - a->x), std::abs(b->y - a->y)};
}

Vec2 ScrollRect::WayBack(Vec2 move) const {
  // Free movement has no ends, so there is never a way back.
  if (movement == ScrollMovement::Free || !content) return {};
  const Rect inner = ContentInView(), view = ViewRect().LocalRect();
  Vec2 back;
  for (int axis : {0, 1}) {
    if (!(axis == 0 ? horizontal : vertical)) continue;
    // Worked out as if the move had been made. With a view from -250 to 250 and content 900 long
    // whose low end would lie at -700, the high end is at 200 and the way back is +50.
    const float low = Along(inner.Min(), axis) + Along(move, axis), high = low + Along(inner.Size(), axis);
    const float viewLow = Along(view.Min(), axis), viewHigh = viewLow + Along(view.Size(), axis);
    // Content that is smaller than the view stays at the side of its pivot.
    const float room = viewHigh - viewLow - (high - low);
    float& way = Along(back, axis);
    if (room >= 0)
      way = viewLow + room * Along(content->Pivot(), axis) - low;
    else if (low > viewLow)
      way = viewLow - low;
    else if (high < viewHigh)
      way = viewHigh - high;
    // Rounding must not count as being beyond the end, or the spring in OnLate would be called on
    // again and again.
    if (std::abs(way) < 0.01f) way = 0;
  }
  return back;
}

void ScrollRect::MoveContent(Vec2 by) {
  if (!horizontal) by.x = 0;
  if (!vertical) by.y = 0;
  if (content && by != Vec2()) content->SetAnchoredPosition(content->GetAnchoredPosition() + by);
}

Vec2 ScrollRect::NormalizedPosition() const {
  const Rect inner = ContentInView(), view = ViewRect().LocalRect();
  auto share = [](float low, float length, float viewLow, float viewLength) {
    // Content that fits has nothing to divide by: it counts as 1 when it begins below the view's
    // low end, else as 0.
    if (length <= viewLength + 0.01f) return viewLow > low ? 1.0f : 0.0f;
    return (viewLow - low) / (length - viewLength);
  };
  return {share(inner.x, inner.width, view.x, view.width), share(inner.y, inner.height, view.y, view.height)};
}

void ScrollRect::SetNormalizedPosition(Vec2 position) {
  const Rect inner = ContentInView(), view = ViewRect().LocalRect();
  const Vec2 hidden = inner.Size() - view.Size();
  // NormalizedPosition solved for the content's low end: with 400 hidden, 1 puts it 400 below the
  // view's, 0 level with it. Unlike MoveContent this heeds neither horizontal nor vertical; only
  // axes on which nothing is hidden stay.
  Vec2 by = view.Min() - hidden * position - inner.Min();
  if (hidden.x <= 0) by.x = 0;
  if (hidden.y <= 0) by.y = 0;
  if (!content || by == Vec2()) return;
  content->SetAnchoredPosition(content->GetAnchoredPosition() + by);
}

// ---------------------------------------------------------------- the finger

Vec2 ScrollRect::InView(Vec2 screen) const {
  const Canvas* canvas = GetNode().GetInParent<Canvas>();
  return ViewRect().ToLocal(canvas ? canvas->ScreenToWorld(screen) : screen).value_or(Vec2());
}

void ScrollRect::OnDragReady(PointerEvent& event) {
  // A touch that stops a list in visible motion is not a click on what happens to lie below it.
  // The velocity has to be looked at before it is cleared.
  if (velocity.Length() > kSeenToMove) event.mayClick = false;
  velocity = {};
  Touched.Notify("Touched");
}

void ScrollRect::OnBeginDrag(PointerEvent& event) {
  if (!content) return;
  m_isDragging = true;
  m_pointerStart = InView(event.dragPosition);
  m_contentStart = m_draggedTo = content->GetAnchoredPosition();
  m_byOthers = {};
}

void ScrollRect::FollowOthers() {
  // Whatever differs from the place where the last drag step left the content was done by others.
  // If a layout shifts it by 40, the start shifts by 40 too, so the next step of the finger
  // doesn't undo it.
  const Vec2 moved = content->GetAnchoredPosition() - m_draggedTo;
  m_contentStart += moved;
  m_draggedTo += moved;
  m_byOthers += moved;
}

void ScrollRect::OnDrag(PointerEvent& event) {
  if (!m_isDragging || !content) return;
  // Has to come before the wanted place is worked out, which rests on m_contentStart.
  FollowOthers();
  const Vec2 wanted = m_contentStart + InView(event.position) - m_pointerStart;
  Vec2 move = wanted - content->GetAnchoredPosition();
  if (!horizontal) move.x = 0;
  if (!vertical) move.y = 0;
  const Vec2 back = WayBack(move), view = ViewRect().Size();
  move += back;
  // With the way back added, the content stands exactly at its end; this lets it out again by the
  // softened part. Pulled 100 too far in a view of 500, it ends about 50 beyond.
  if (movement == ScrollMovement::Elastic) move -= Vec2{Rubber(back.x, view.x), Rubber(back.y, view.y)};
  MoveContent(move);
  m_draggedTo = content->GetAnchoredPosition();
}

void ScrollRect::OnEndDrag(PointerEvent&) { m_isDragging = false; }

void ScrollRect::OnScroll(PointerEvent& event) {
  Vec2 by = Vec2{-event.scroll.x, -event.scroll.y} * scrollSensitivity;
  // A list that only runs sideways also follows an ordinary wheel.
  if (horizontal && !vertical && by.x == 0) by.x = -by.y;
  // The wheel stops dead at the ends, even where the movement is elastic.
  MoveContent(by + WayBack(by));
  velocity = {};
}

// ---------------------------------------------------------------- by itself

void ScrollRect::OnLate() {
  if (!content) return;
  const float seconds = Time::RealDelta();
  if (!m_isDragging && seconds > 0) {
    const Vec2 back = WayBack({});
    Vec2 move;
    for (int axis : {0, 1}) {
      float &speed = Along(velocity, axis), way = Along(back, axis);
      if (way != 0 && movement == ScrollMovement::Elastic) {
        // The spring works on the distance from the end, which is -way, and returns what is left
        // of it. From a way of 100 with 60 left, the content moves 40.
        Along(move, axis) = way + Spring(-way, speed, elasticity, seconds);
      } else if (inertia && speed != 0) {
        // The power makes the slowing independent of the frame rate: at 0.135, a speed of 1000 is
        // about 367 after half a second, in however many steps.
        speed *= std::pow(decelerationRate, seconds);
        if (std::abs(speed) < kStandsStill) speed = 0;
        Along(move, axis) = speed * seconds;
      } else {
        speed = 0;
      }
    }
    if (movement == ScrollMovement::Clamped) move += WayBack(move);
    MoveContent(move);
  }

  // Measured after the move above, so that it is reported in the same frame.
  const Rect inner = ContentInView(), view = ViewRect().LocalRect();
  if (m_isDragging && inertia && seconds > 0) {
    FollowOthers();
    // Needs m_lastContent still from the frame before. What others moved is taken out, or a
    // layout's shift would fling the list on release.
    const Vec2 now = (inner.Min() - m_lastContent.Min() - std::exchange(m_byOthers, {})) / seconds;
    // Blended over about a tenth of a second, so that one uneven frame doesn't decide the glide.
    velocity = Lerp(velocity, now, std::min(1.0f, seconds * 10));
  }
  if (inner == m_lastContent && view == m_lastView) return;
  m_lastContent = inner;
  m_lastView = view;
  Scrolled.Notify("Scrolled", NormalizedPosition());
}

void ScrollRect::OnDisabled() {
  m_isDragging = false;
  velocity = {};
}

}  // namespace engine
