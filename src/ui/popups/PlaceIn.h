#pragma once
// Where something of another window lies, for windows that point at it, and what lies over it.
#include "ui/core/UIViewBase.h"

namespace ui {

engine::Rect PlaceIn(const UIViewBase& window, const engine::RectTransform& what);  // in the window's space
bool IsSeen(const engine::Ref<engine::RectTransform>& what);  // it and each window around it
bool IsAt(const engine::Ref<engine::RectTransform>& what, engine::Vec2 screen);  // it is seen there
const UIViewBase* PageOf(const engine::Node& node);  // the outermost window around it
bool IsCovered(const engine::Node& node);  // a finger would touch another page there, above the node's own
const UIViewBase* PageAt(engine::Vec2 screen);  // that a finger touches there, but for guides; null: none
bool IsInFront(const UIViewBase& page);         // nothing else lies over its middle

}  // namespace ui
