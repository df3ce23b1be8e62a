/*
 * Decides by the larger part of a movement whether a drag or a wheel turn scrolls this list or its
 * Parent.
 */
#include "ui/widgets/lists/GUIScrollRect.h"

#include <cmath>

#include "engine/ui/EventSystem.h"

namespace ui {

// In a vertical list a way of (30, 10) goes to the parent; equal parts count as upright.
bool GUIScrollRect::IsForParent(engine::Vec2 way) const {
  const bool isSideways = std::abs(way.x) > std::abs(way.y);
  return Parent && isSideways != horizontal;
}

void GUIScrollRect::OnBeginDrag(engine::PointerEvent& event) {
  if (IsForParent(event.position - event.pressPosition)) {
    engine::EventSystem::HandDragOn(event, Parent->GetNode());
  } else {
    ScrollRect::OnBeginDrag(event);
  }
}

void GUIScrollRect::OnScroll(engine::PointerEvent& event) {
  if (IsForParent(event.scroll)) {
    Parent->OnScroll(event);
  } else {
    ScrollRect::OnScroll(event);
  }
}

}  // namespace ui
