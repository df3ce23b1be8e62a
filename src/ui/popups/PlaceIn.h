#pragma once
// Where something of another window lies, for windows that point at it.
#include "ui/core/UIViewBase.h"

namespace ui {

engine::Rect PlaceIn(const UIViewBase& window, const engine::RectTransform& what);  // in the window's space
bool IsSeen(const engine::Ref<engine::RectTransform>& what);                        // it and its window

}  // namespace ui
