#pragma once
// Side by side, as one reads, as long as there is room, and then in a new row. Each row lies in the middle and is as
// high as the highest in it.
//
//   "FlowLayout": { "spacing": [16, 24], "maxWidth": 1000 }, "FitContent": { "height": "Preferred" }
#include "engine/ui/LayoutGroup.h"

namespace ui {

class FlowLayout : public engine::LayoutGroup {
 public:
  engine::Property<engine::Vec2, engine::Effect::Layout> spacing{this};
  engine::Property<float, engine::Effect::Layout> maxWidth{this};  // of a row; 0: all the room there is
  FIELDS_AND(engine::LayoutGroup, spacing, maxWidth)

  engine::LayoutSizes SizesAlong(int axis) override;
  void Arrange(int axis) override;

 private:
  struct Row {
    std::vector<engine::RectTransform*> children;
    engine::Vec2 size;
  };
  std::vector<Row> Rows() const;
};

}  // namespace ui
