#pragma once
// A window onto content that is larger than itself: follows the finger, glides on when let go, and gives a
// little at its ends. A RectMask cuts off what lies outside; a graphic on the same node takes the finger
// where the content has gaps.
//
//   { "name": "List", "components": { "ScrollRect": { "content": "List/Content" }, "RectMask": {},
//                                     "InvisibleGraphic": {} },
//     "children": [ { "name": "Content", "components": {
//         "RectTransform": { "anchor": "fillTop", "margin": 0, "pivot": [0.5, 1] },
//         "VerticalLayout": { "spacing": 12, "controlWidth": true, "expandWidth": true },
//         "FitContent": { "height": "Preferred" } } } ] }
#include "engine/ui/PointerEvents.h"
#include "engine/ui/RectTransform.h"

namespace engine {

enum class ScrollMovement { Free, Elastic, Clamped };  // beyond the ends: anywhere, a little, never
constexpr auto EnumNames(ScrollMovement) { return std::array{"Free", "Elastic", "Clamped"}; }

class ScrollRect : public Component, public DragReadyHandler, public DragHandler, public ScrollHandler {
 public:
  // Plain values, to be changed at any time.
  Ref<RectTransform> content;
  Ref<RectTransform> viewport;  // its own rectangle unless named
  bool horizontal = false, vertical = true;
  ScrollMovement movement = ScrollMovement::Elastic;
  float elasticity = 0.1f;  // seconds that coming back takes, about
  bool inertia = true;
  float decelerationRate = 0.135f;  // the share of its speed that is left after a second
  float scrollSensitivity = 60;     // units for a notch of the wheel
  FIELDS(content, viewport, horizontal, vertical, movement, elasticity, inertia, decelerationRate,
         scrollSensitivity)

  HandlerList<Vec2> Scrolled;  // with the new NormalizedPosition, whoever moved the content
  HandlerList<> Touched;       // a finger lies on it, which may drag it
  Vec2 velocity;               // units a second

  // From (0, 0), where the lower left end of the content is in sight, to (1, 1) at the upper right.
  Vec2 NormalizedPosition() const;
  void SetNormalizedPosition(Vec2 position);
  void StopMovement() { velocity = {}; }
  bool IsDragging() const { return m_isDragging; }
  RectTransform& ViewRect() const;

  void OnDragReady(PointerEvent& event) override;
  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;
  void OnScroll(PointerEvent& event) override;
  void OnAttached() override;
  void OnLate() override;
  void OnDisabled() override;

 private:
  Rect ContentInView() const;     // in the viewport's space
  Vec2 WayBack(Vec2 move) const;  // what would bring the content to its end again after this move
  void MoveContent(Vec2 by);
  void FollowOthers();  // who have moved the content below the finger
  Vec2 InView(Vec2 screen) const;

  bool m_isDragging = false;
  Vec2 m_pointerStart, m_contentStart;  // when the drag began
  Vec2 m_draggedTo, m_byOthers;         // the content; how far others have moved it since the last frame
  Rect m_lastContent, m_lastView;       // in the last frame
};

}  // namespace engine
