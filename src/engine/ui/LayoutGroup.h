#pragma once
// Components that arrange their node's children, or fit their node to its content.
//
//   "VerticalLayout": { "spacing": 12, "padding": 24, "align": "Top" },
//   "FitContent": { "height": "Preferred" }
#include <array>

#include "engine/ui/Layout.h"
#include "engine/ui/Property.h"
#include "engine/ui/RectTransform.h"

namespace engine {

enum class Align { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight };
constexpr auto EnumNames(Align) {
  return std::array{"TopLeft", "Top",        "TopRight", "Left",       "Center",
                    "Right",   "BottomLeft", "Bottom",   "BottomRight"};
}

// A component whose properties count for the layout of its node.
class LayoutPart : public Component, public PropertyOwner {
 public:
  RectTransform& Rectangle() const { return *m_rectangle; }
  void SetDirty() { Layout::Changed(*m_rectangle); }
  void OnPropertyChanged(Effect) override {
    if (IsRunning()) SetDirty();
  }
  void OnAttached() override { m_rectangle = &RectTransform::Ensure(GetNode()); }

 private:
  RectTransform* m_rectangle = nullptr;
};

class LayoutGroup : public LayoutPart, public LayoutSource, public LayoutDriver {
 public:
  Property<Margin, Effect::Layout> padding{this};
  Property<Align, Effect::Layout> align{this, Align::TopLeft};
  FIELDS(padding, align)

  // Active children that don't ask to be left out, in order.
  std::vector<RectTransform*> Children() const;

  bool ArrangesChildren() const override { return true; }
  void OnEnabled() override;
  void OnDisabled() override;

 protected:
  float PaddingAlong(int axis) const;  // of both sides
  // Where something of this length begins inside the padding, from the left or the top.
  float AlignedStart(int axis, float length) const;
};

// One after another. Children keep their own size unless they are controlled: then they get what they prefer,
// less when there is no room, and share what is left over when they are flexible or expanded.
class LinearLayout : public LayoutGroup {
 public:
  Property<float, Effect::Layout> spacing{this};
  Property<bool, Effect::Layout> reversed{this};
  Property<bool, Effect::Layout> controlWidth{this}, controlHeight{this};
  Property<bool, Effect::Layout> expandWidth{this}, expandHeight{this};
  FIELDS_AND(LayoutGroup, spacing, reversed, controlWidth, controlHeight, expandWidth, expandHeight)

  LayoutSizes SizesAlong(int axis) override;
  void Arrange(int axis) override;

 protected:
  explicit LinearLayout(int axis) : m_axis(axis) {}

 private:
  bool Controls(int axis) const { return axis == 0 ? controlWidth : controlHeight; }
  bool Expands(int axis) const { return axis == 0 ? expandWidth : expandHeight; }
  LayoutSizes ChildSizes(RectTransform& child, int axis) const;
  void ArrangeAlong(int axis);
  void ArrangeAcross(int axis);
  int m_axis;
};

class HorizontalLayout final : public LinearLayout {
 public:
  HorizontalLayout() : LinearLayout(0) {}
};

class VerticalLayout final : public LinearLayout {
 public:
  VerticalLayout() : LinearLayout(1) {}
};

// In cells of one size, row after row.
class GridLayout final : public LayoutGroup {
 public:
  Property<Vec2, Effect::Layout> cell{this, Vec2{100, 100}};
  Property<Vec2, Effect::Layout> spacing{this};
  Property<int, Effect::Layout> columns{this};                   // 0: as many as fit, or as the rows ask for
  Property<int, Effect::Layout> rows{this};                      // 0: as many as it takes
  Property<bool, Effect::Layout> columnFirst{this};              // fills a column before it begins the next
  Property<Align, Effect::Layout> corner{this, Align::TopLeft};  // where the first cell lies
  FIELDS_AND(LayoutGroup, cell, spacing, columns, rows, columnFirst, corner)

  LayoutSizes SizesAlong(int axis) override;
  void Arrange(int axis) override;

 private:
  struct Counts {
    int columns, rows;
  };
  Counts CountsFor(float width, float height);
};

// Makes its node as large as its content wants to be.
enum class FitMode { None, Min, Preferred };
constexpr auto EnumNames(FitMode) { return std::array{"None", "Min", "Preferred"}; }

class FitContent final : public LayoutPart, public LayoutDriver {
 public:
  Property<FitMode, Effect::Layout> width{this}, height{this};
  FIELDS(width, height)

  void Arrange(int axis) override;
  bool ArrangesChildren() const override { return false; }
  void OnEnabled() override;
  void OnDisabled() override;
};

// Says how large its node wants to be, in place of what its text or picture says. Negative: no opinion.
class LayoutElement final : public LayoutPart, public LayoutSource {
 public:
  Property<bool, Effect::Layout> ignore{this};  // the group around it leaves this node alone
  Property<float, Effect::Layout> minWidth{this, -1}, minHeight{this, -1};
  Property<float, Effect::Layout> preferredWidth{this, -1}, preferredHeight{this, -1};
  Property<float, Effect::Layout> flexibleWidth{this, -1}, flexibleHeight{this, -1};
  FIELDS(ignore, minWidth, minHeight, preferredWidth, preferredHeight, flexibleWidth, flexibleHeight)

  LayoutSizes SizesAlong(int axis) override;
  int LayoutPriority() const override { return 1; }
  void OnPropertyChanged(Effect effect) override;
  void OnEnabled() override;
  void OnDisabled() override;
};

}  // namespace engine
