/*
 * Measures and places the children of a node in a line or a grid, fits a node to its content, and
 * lets a node state its own sizes. While enabled, the components are listed in their
 * RectTransform's sources and drivers, where Layout finds them. SizesAlong reports upwards what
 * the children need, and Arrange hands the actual room down through Place. Both go by the same
 * children and the same ChildSizes or CountsFor, and have to stay in step.
 */
#include "engine/ui/LayoutGroup.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

// 0 at the left or top, 1 at the right or bottom.
float ShareOf(Align align, int axis) { return float(axis == 0 ? int(align) % 3 : int(align) / 3) / 2; }

float LengthAlong(const RectTransform& rectangle, int axis) {
  return axis == 0 ? rectangle.LocalRect().width : rectangle.LocalRect().height;
}

}  // namespace

// ---------------------------------------------------------------- group

void LayoutGroup::OnEnabled() {
  Rectangle().Parts().sources.push_back(this);
  // Behind a FitContent on the same node, so that the node has its own size before children are
  // placed in it.
  Rectangle().Parts().drivers.push_back(this);
  SetDirty();
}

void LayoutGroup::OnDisabled() {
  std::erase(Rectangle().Parts().sources, this);
  std::erase(Rectangle().Parts().drivers, this);
  SetDirty();
}

std::vector<RectTransform*> LayoutGroup::Children() const {
  std::vector<RectTransform*> children;
  for (Node* child : GetNode().Children()) {
    RectTransform* rectangle = child->IsActive() ? RectTransform::Of(*child) : nullptr;
    if (rectangle && !rectangle->Parts().ignoresLayout) children.push_back(rectangle);
  }
  return children;
}

float LayoutGroup::PaddingAlong(int axis) const {
  return axis == 0 ? padding->left + padding->right : padding->top + padding->bottom;
}

float LayoutGroup::AlignedStart(int axis, float length) const {
  // Negative when the content is longer than the space; centred content then sticks out on both
  // sides. With width 300, padding 10 on each side, length 100 and Top, the room is 180 and the
  // start 10 + 90 = 100.
  const float room = LengthAlong(Rectangle(), axis) - PaddingAlong(axis) - length;
  return (axis == 0 ? padding->left : padding->top) + room * ShareOf(align, axis);
}

// ---------------------------------------------------------------- in a line

LayoutSizes LinearLayout::ChildSizes(RectTransform& child, int axis) const {
  LayoutSizes sizes;
  if (Controls(axis)) {
    sizes = Layout::Sizes(child, axis);
  } else {
    // A child that keeps its length asks for exactly that, so its slot is never shorter. Expanding
    // then widens the slot, not the child.
    const float length = LengthAlong(child, axis);
    sizes = {length, length, 0};
  }
  if (Expands(axis)) sizes.flexible = std::max(sizes.flexible, 1.0f);
  return sizes;
}

LayoutSizes LinearLayout::SizesAlong(int axis) {
  LayoutSizes total{0, 0, 0};
  const std::vector<RectTransform*> children = Children();
  for (RectTransform* child : children) {
    const LayoutSizes sizes = ChildSizes(*child, axis);
    if (axis == m_axis) {
      total.min += sizes.min, total.preferred += sizes.preferred, total.flexible += sizes.flexible;
    } else {
      total.min = std::max(total.min, sizes.min);
      total.preferred = std::max(total.preferred, sizes.preferred);
      total.flexible = std::max(total.flexible, sizes.flexible);
    }
  }
  float around = PaddingAlong(axis);
  // Gaps lie only between children: three with spacing 12 add 24. With no children, size() - 1
  // would wrap around to a huge number.
  if (axis == m_axis && !children.empty()) around += spacing * float(children.size() - 1);
  total.min += around, total.preferred += around;
  return total;
}

void LinearLayout::Arrange(int axis) {
  if (axis == m_axis)
    ArrangeAlong(axis);
  else
    ArrangeAcross(axis);
}

void LinearLayout::ArrangeAlong(int axis) {
  const LayoutSizes own = SizesAlong(axis);
  const float room = LengthAlong(Rectangle(), axis);
  // From the least sizes towards the preferred ones as far as the room goes; what is left is shared.
  const float share = own.preferred > own.min ? Clamp01((room - own.min) / (own.preferred - own.min)) : 0;
  const float left = std::max(0.0f, room - own.preferred);
  const float forEach = own.flexible > 0 ? left / own.flexible : 0;
  // What the line takes up, padding included: the whole room if something is flexible, else at
  // most the preferred length. std::clamp requires min <= preferred, which Layout::Sizes ensures
  // for controlled children.
  const float taken = own.flexible > 0 ? std::max(room, own.min) : std::clamp(room, own.min, own.preferred);
  float position = AlignedStart(axis, taken - PaddingAlong(axis));
  std::vector<RectTransform*> children = Children();
  if (reversed) std::reverse(children.begin(), children.end());
  for (RectTransform* child : children) {
    const LayoutSizes sizes = ChildSizes(*child, axis);
    const float slot = Lerp(sizes.min, sizes.preferred, share) + sizes.flexible * forEach;
    const float length = Controls(axis) ? slot : LengthAlong(*child, axis);
    child->Place(axis, position + (slot - length) * ShareOf(align, axis), length);
    position += slot + spacing;
  }
}

void LinearLayout::ArrangeAcross(int axis) {
  const float room = LengthAlong(Rectangle(), axis) - PaddingAlong(axis);
  for (RectTransform* child : Children()) {
    float length = LengthAlong(*child, axis);
    if (Controls(axis)) {
      const LayoutSizes sizes = ChildSizes(*child, axis);
      // A room of 300 and a preferred 120 give 120, or 300 if the child is flexible. A min of 350
      // wins over both, and the child sticks out.
      length = std::clamp(room, sizes.min, sizes.flexible > 0 ? std::max(room, sizes.min) : sizes.preferred);
    }
    child->Place(axis, AlignedStart(axis, length), length);
  }
}

// ---------------------------------------------------------------- in a grid

GridLayout::Counts GridLayout::CountsFor(float width, float height) {
  const int count = int(Children().size());
  auto divided = [count](int by) { return std::max(1, (count + by - 1) / by); };
  auto fitting = [](float room, float length, float gap) {
    // A row has one gap fewer than cells, hence the gap added to the room: 320 with cells of 100
    // and gaps of 10 gives 330 / 110 = 3. The 0.001 keeps a cell that just fits from being lost to
    // rounding, and the divisor above zero.
    return std::max(1, int(std::floor((room + gap + 0.001f) / std::max(length + gap, 0.001f))));
  };
  if (columns > 0) return {columns, rows > 0 ? int(rows) : divided(columns)};
  if (rows > 0) return {divided(rows), rows};
  if (columnFirst) {
    // No more than there are children, so that align goes by cells in use and not by empty ones.
    const int high = std::min(fitting(height - PaddingAlong(1), cell->y, spacing->y), std::max(count, 1));
    return {divided(high), high};
  }
  const int wide = std::min(fitting(width - PaddingAlong(0), cell->x, spacing->x), std::max(count, 1));
  return {wide, divided(wide)};
}

LayoutSizes GridLayout::SizesAlong(int axis) {
  const Rect& rect = Rectangle().LocalRect();
  const Counts counts = CountsFor(rect.width, rect.height);
  auto length = [&](int cells) {
    const float one = axis == 0 ? cell->x : cell->y, gap = axis == 0 ? spacing->x : spacing->y;
    return PaddingAlong(axis) + float(cells) * (one + gap) - gap;
  };
  // CountsFor gives at least one cell each way, which an empty grid should not ask room for.
  if (Children().empty()) return {PaddingAlong(axis), PaddingAlong(axis), -1};
  const float all = length(axis == 0 ? counts.columns : counts.rows);
  // Left to itself, the width could be anything from one column up.
  const bool isFree = axis == 0 && columns == 0 && rows == 0;
  return {isFree ? length(1) : all, all, -1};
}

void GridLayout::Arrange(int axis) {
  const Rect& rect = Rectangle().LocalRect();
  const Counts counts = CountsFor(rect.width, rect.height);
  const int cells = axis == 0 ? counts.columns : counts.rows;
  const float length = axis == 0 ? cell->x : cell->y, gap = axis == 0 ? spacing->x : spacing->y;
  const float start = AlignedStart(axis, float(cells) * (length + gap) - gap);
  // Only a right or bottom corner counts backwards; a middle one, at 0.5, is treated as left or
  // top. With 3 columns counted backwards, the first child lands in cell 2.
  const bool backwards = ShareOf(corner, axis) > 0.5f;
  int index = 0;
  for (RectTransform* child : Children()) {
    const int column = columnFirst ? index / counts.rows : index % counts.columns;
    const int row = columnFirst ? index % counts.rows : index / counts.columns;
    const int at = axis == 0 ? column : row;
    child->Place(axis, start + float(backwards ? cells - 1 - at : at) * (length + gap), length);
    ++index;
  }
}

// ---------------------------------------------------------------- one node's own size

void FitContent::OnEnabled() {
  auto& drivers = Rectangle().Parts().drivers;
  // At the front: the group on this node, if any, has to arrange within the new size, and
  // ArrangerOf has to find it last.
  drivers.insert(drivers.begin(), this);
  SetDirty();
}

// Queues nothing: the node keeps the size it was last given until something else sets it.
void FitContent::OnDisabled() { std::erase(Rectangle().Parts().drivers, this); }

void FitContent::Arrange(int axis) {
  const FitMode mode = axis == 0 ? width : height;
  if (mode == FitMode::None) return;
  const LayoutSizes sizes = Layout::Sizes(Rectangle(), axis);
  // Layout::Sizes is never negative, so a node whose sources have no opinion shrinks to 0.
  const float length = mode == FitMode::Min ? sizes.min : sizes.preferred;
  if (axis == 0)
    Rectangle().SetWidth(length);
  else
    Rectangle().SetHeight(length);
}

void LayoutElement::OnEnabled() {
  Rectangle().Parts().sources.push_back(this);
  OnPropertyChanged(Effect::Layout);
}

void LayoutElement::OnDisabled() {
  std::erase(Rectangle().Parts().sources, this);
  // Otherwise the group around it would go on leaving the node out with this component switched
  // off.
  Rectangle().Parts().ignoresLayout = false;
  SetDirty();
}

void LayoutElement::OnPropertyChanged(Effect effect) {
  if (IsRunning()) Rectangle().Parts().ignoresLayout = ignore;
  LayoutPart::OnPropertyChanged(effect);
}

LayoutSizes LayoutElement::SizesAlong(int axis) {
  if (axis == 0) return {minWidth, preferredWidth, flexibleWidth};
  return {minHeight, preferredHeight, flexibleHeight};
}

}  // namespace engine
