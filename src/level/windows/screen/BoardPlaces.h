#pragma once
// Between the board and the windows over it, which are seen by different cameras.
#include "board/cells/Tiled.h"
#include "ui/core/UIViewBase.h"

namespace level {

// In the window's space.
engine::Rect PlaceOf(const board::Tiled& tiled, const ui::UIViewBase& window);
engine::Rect PlaceOfBoard(const ui::UIViewBase& window);  // all its cells

// Where something of a window covers this place of the board's world; in the world of the interface.
engine::Vec3 PageBefore(const engine::Node& onPage, engine::Vec3 world);
// Behind which place of the board's world something of a window lies.
engine::Vec3 WorldBehind(const engine::Node& onPage);

}  // namespace level
