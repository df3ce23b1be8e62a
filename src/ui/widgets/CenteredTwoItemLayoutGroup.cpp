/*
 * Measures two items and puts them side by side, shrinking those that may shrink when the room is
 * short. SizesAlong tells how much the pair wants and Arrange hands out the places; neither does
 * so unless both items are set. Widths are remembered in m_left and m_right, so that a shrunken
 * item is measured by what it wanted.
 */
#include "ui/widgets/CenteredTwoItemLayoutGroup.h"

#include <algorithm>

namespace ui {

// What it wants to be, else what it is; or was, before it had to shrink.
float CenteredTwoItemLayoutGroup::WidthOf(engine::RectTransform& item, const Width& last) {
  if (const float wanted = engine::Layout::Sizes(item, 0).preferred; wanted > 0) return wanted;
  // An item that wanted 100 and was given 80 still counts as 100; measured by its 80 it could not
  // grow again when there is room.
  return item.Size().x == last.given ? last.wanted : item.Size().x;
}

float CenteredTwoItemLayoutGroup::HeightOf(engine::RectTransform& item) {
  const float wanted = engine::Layout::Sizes(item, 1).preferred;
  return wanted > 0 ? wanted : item.Size().y;
}

engine::LayoutSizes CenteredTwoItemLayoutGroup::SizesAlong(int axis) {
  if (!leftItem || !rightItem) return {};
  float length = 0;
  if (axis == 0) {
    length = WidthOf(*leftItem, m_left) + spacing + WidthOf(*rightItem, m_right);
    if (maxContentWidth > 0) length = std::min(length, maxContentWidth);
    length += PaddingAlong(0);
  } else if (applyVerticalLayout) {
    length = std::max(HeightOf(*leftItem), HeightOf(*rightItem)) + PaddingAlong(1);
  } else {
    length = Rectangle().Size().y;
  }
  return {.min = length, .preferred = length};
}

void CenteredTwoItemLayoutGroup::Arrange(int axis) {
  if (!leftItem || !rightItem) return;
  if (axis == 0) return ArrangeWidths();
  if (!applyVerticalLayout) return;
  const float room = Rectangle().Size().y - PaddingAlong(1);
  for (const auto& item : {leftItem, rightItem}) {
    const float height = HeightOf(*item);
    // An item higher than the room starts at the upper padding.
    item->Place(1, padding->top + std::max(0.0f, (room - height) / 2), height);
  }
}

void CenteredTwoItemLayoutGroup::ArrangeWidths() {
  float room = Rectangle().Size().x - PaddingAlong(0);
  if (maxContentWidth > 0) room = std::min(room, maxContentWidth);
  m_left.wanted = WidthOf(*leftItem, m_left);
  m_right.wanted = WidthOf(*rightItem, m_right);
  float left = m_left.wanted, right = m_right.wanted;
  const float elastic = (allowResizeLeft ? left : 0) + (allowResizeRight ? right : 0);
  if (const float missing = left + spacing + right - room; missing > 0 && elastic > 0) {
    // With widths of 100 and 200, spacing 8 and a room of 258, 50 are missing; if only the right
    // one may shrink, its share is 0.75 and it gets 150.
    const float share = std::max(0.0f, 1 - missing / elastic);
    if (allowResizeLeft) left *= share;
    if (allowResizeRight) right *= share;
  }
  m_left.given = left;
  m_right.given = right;
  const float start = padding->left + std::max(0.0f, (room - left - spacing - right) / 2);
  leftItem->Place(0, start, left);
  rightItem->Place(0, start + left + spacing, right);
}

}  // namespace ui
