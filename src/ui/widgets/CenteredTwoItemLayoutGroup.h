#pragma once
// The game doesn't use this yet.
// Two things side by side in the middle, which shrink when there is no room for them.
#include "engine/ui/LayoutGroup.h"

namespace ui {

class CenteredTwoItemLayoutGroup : public engine::LayoutGroup {
 public:
  engine::Ref<engine::RectTransform> leftItem, rightItem;
  float spacing = 8;
  float maxContentWidth = 0;  // 0: no limit
  bool allowResizeLeft = false, allowResizeRight = true;
  bool applyVerticalLayout = true;  // sets heights and vertical places too
  FIELDS_AND(engine::LayoutGroup, leftItem, rightItem, spacing, maxContentWidth, allowResizeLeft,
             allowResizeRight, applyVerticalLayout)

  engine::LayoutSizes SizesAlong(int axis) override;
  void Arrange(int axis) override;

 private:
  struct Width {
    float wanted = 0, given = -1;
  };
  static float WidthOf(engine::RectTransform& item, const Width& last);
  static float HeightOf(engine::RectTransform& item);
  void ArrangeWidths();
  Width m_left, m_right;  // as they were arranged last
};

}  // namespace ui
