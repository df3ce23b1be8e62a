#include "ui/widgets/CenteredTwoItemLayoutGroup.h"

#include <algorithm>

namespace ui {

// What it wants to be, else what it is.
float CenteredTwoItemLayoutGroup::LengthOf(engine::RectTransform& item, int axis) {
  const float wanted = engine::Layout::Sizes(item, axis).preferred;
  return wanted > 0 ? wanted : axis == 0 ? item.Size().x : item.Size().y;
}

engine::LayoutSizes CenteredTwoItemLayoutGroup::SizesAlong(int axis) {
  if (!leftItem || !rightItem) return {};
  const float left = LengthOf(*leftItem, axis), right = LengthOf(*rightItem, axis);
  float length = std::max(left, right);
  if (axis == 0) {
    length = left + spacing + right;
    if (maxContentWidth > 0) length = std::min(length, maxContentWidth);
  } else if (!applyVerticalLayout) {
    return {};
  }
  length += PaddingAlong(axis);
  return {.min = length, .preferred = length};
}

void CenteredTwoItemLayoutGroup::Arrange(int axis) {
  if (!leftItem || !rightItem) return;
  if (axis == 0) return ArrangeWidths();
  if (!applyVerticalLayout) return;
  const float room = Rectangle().Size().y - PaddingAlong(1);
  for (const auto& item : {leftItem, rightItem}) {
    const float height = LengthOf(*item, 1);
    item->Place(1, padding->top + std::max(0.0f, (room - height) / 2), height);
  }
}

void CenteredTwoItemLayoutGroup::ArrangeWidths() {
  float room = Rectangle().Size().x - PaddingAlong(0);
  if (maxContentWidth > 0) room = std::min(room, maxContentWidth);
  float left = LengthOf(*leftItem, 0), right = LengthOf(*rightItem, 0);
  const float elastic = (allowResizeLeft ? left : 0) + (allowResizeRight ? right : 0);
  if (const float missing = left + spacing + right - room; missing > 0 && elastic > 0) {
    const float share = std::max(0.0f, 1 - missing / elastic);
    if (allowResizeLeft) left *= share;
    if (allowResizeRight) right *= share;
  }
  const float start = padding->left + std::max(0.0f, (room - left - spacing - right) / 2);
  leftItem->Place(0, start, left);
  rightItem->Place(0, start + left + spacing, right);
}

}  // namespace ui
