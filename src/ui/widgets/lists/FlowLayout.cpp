/*
 * Breaks the children into rows and places them centred, without changing their sizes. Measuring
 * and arranging each build the rows afresh from the children's sizes and the rectangle's width, so
 * the height is right only once that width is settled.
 */
#include "ui/widgets/lists/FlowLayout.h"

#include <algorithm>

#include "engine/ui/Row.h"

namespace ui {

using engine::Vec2;

std::vector<FlowLayout::Row> FlowLayout::Rows() const {
  float room = Rectangle().Size().x - PaddingAlong(0);
  if (maxWidth > 0) room = std::min<float>(room, maxWidth);
  std::vector<Row> rows;
  for (engine::RectTransform* child : Children()) {
    constexpr float kRounding = 0.01f;
    const Vec2 size = child->Size();
    // With room 100 and spacing 10, two children of 45 fill a row exactly (45 + 10 + 45) and a
    // third opens the next; the rounding keeps such an exact fit together.
    if (rows.empty() || rows.back().size.x + spacing->x + size.x > room + kRounding) {
      rows.push_back({{child}, size});
      continue;
    }
    Row& row = rows.back();
    row.children.push_back(child);
    row.size = {row.size.x + spacing->x + size.x, std::max(row.size.y, size.y)};
  }
  return rows;
}

engine::LayoutSizes FlowLayout::SizesAlong(int axis) {
  float length = 0;
  for (const Row& row : Rows()) {
    if (axis == 0) {
      length = std::max(length, row.size.x);
    } else {
      length += row.size.y + (length > 0 ? spacing->y : 0);
    }
  }
  length += PaddingAlong(axis);
  return {.min = length, .preferred = length};
}

void FlowLayout::Arrange(int axis) {
  const float middle = padding->left + (Rectangle().Size().x - PaddingAlong(0)) / 2;
  float top = padding->top;
  for (const Row& row : Rows()) {
    float left = middle - row.size.x / 2;
    for (engine::RectTransform* child : row.children) {
      const Vec2 size = child->Size();
      // Otherwise the place is mirrored about the middle: with middle 50, left 10 and width 30, x
      // becomes 60.
      const float x = engine::Row::Onwards(1) > 0 ? left : 2 * middle - left - size.x;
      child->Place(axis, axis == 0 ? x : top, axis == 0 ? size.x : size.y);
      left += size.x + spacing->x;
    }
    top += row.size.y + spacing->y;
  }
}

}  // namespace ui
