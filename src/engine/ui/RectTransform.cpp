/*
 * Turns anchors, pivot, anchored position and size delta into a node's local position and a
 * rectangle around its pivot. The setters change these values and call Follow, which works out the
 * result from the parent's rectangle and passes a change of size on to the children, the graphic
 * and the layout. As the node's watcher it also hears of moves made from outside and takes them
 * back into the anchored position. Bounds of the content are cached apart from this: changes mark
 * them stale upwards, and ContentBounds makes them anew downwards when asked.
 */
#include "engine/ui/RectTransform.h"

#include <algorithm>

#include "engine/draw/Renderer.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"

namespace engine {
namespace {

// Stands in for bounds that nobody keeps up to date.
constexpr Rect kEverywhere{-1e9f, -1e9f, 2e9f, 2e9f};

struct NamedAnchors {
  const char* name;
  Anchors anchors;
};
constexpr NamedAnchors kNamedAnchors[] = {
    {"center", {{0.5f, 0.5f}, {0.5f, 0.5f}}},
    {"top", {{0.5f, 1}, {0.5f, 1}}},
    {"bottom", {{0.5f, 0}, {0.5f, 0}}},
    {"left", {{0, 0.5f}, {0, 0.5f}}},
    {"right", {{1, 0.5f}, {1, 0.5f}}},
    {"topLeft", {{0, 1}, {0, 1}}},
    {"topRight", {{1, 1}, {1, 1}}},
    {"bottomLeft", {{0, 0}, {0, 0}}},
    {"bottomRight", {{1, 0}, {1, 0}}},
    {"fill", {{0, 0}, {1, 1}}},
    {"fillTop", {{0, 1}, {1, 1}}},
    {"fillBottom", {{0, 0}, {1, 0}}},
    {"fillLeft", {{0, 0}, {0, 1}}},
    {"fillRight", {{1, 0}, {1, 1}}},
    {"fillMiddle", {{0, 0.5f}, {1, 0.5f}}},
    {"fillCenter", {{0.5f, 0}, {0.5f, 1}}},
};

}  // namespace

void FromJson(const Json& json, Anchors& out, FieldLinks*) {
  const auto& numbers = json.Items();
  if (numbers.size() == 2 || numbers.size() == 4) {
    FromJson(numbers[0], out.min.x);
    FromJson(numbers[1], out.min.y);
    out.max = out.min;
    if (numbers.size() == 2) return;
    FromJson(numbers[2], out.max.x);
    FromJson(numbers[3], out.max.y);
    return;
  }
  for (const NamedAnchors& named : kNamedAnchors) {
    if (json.AsString() == named.name) {
      out = named.anchors;
      return;
    }
  }
  FailField(json, "an anchor such as \"center\", \"topLeft\", \"fill\" or [0.5, 1] was expected");
}

void FromJson(const Json& json, Margin& out, FieldLinks*) {
  if (json.IsNumber()) {
    const float all = float(json.AsDouble());
    out = {all, all, all, all};
    return;
  }
  Rect four;
  FromJson(json, four);
  // The Rect only carries four numbers in order; here they are sides, not a place and a size.
  out = {four.x, four.y, four.width, four.height};
}

// ---------------------------------------------------------------- finding

RectTransform* RectTransform::Of(const Node& node) { return static_cast<RectTransform*>(node.Watcher()); }

RectTransform& RectTransform::Ensure(Node& node) {
  RectTransform* found = Of(node);
  return found ? *found : *node.Add<RectTransform>();
}

RectTransform* RectTransform::ParentOf(const Node& node) {
  return node.Parent() ? Of(*node.Parent()) : nullptr;
}

void RectTransform::OnAttached() {
  // Thrown before m_watched is set, so that the destructor of the refused one leaves the first
  // one's watcher alone.
  if (GetNode().Watcher()) throw std::logic_error("a node has one RectTransform: " + GetNode().Name());
  m_watched = &GetNode();
  // Of casts the watcher without a check, so nothing but a RectTransform may be set as one.
  GetNode().SetWatcher(this);
  m_position = GetNode().LocalPosition().XY();
  if (RectTransform* parent = ParentOf(GetNode())) parent->OnChildrenChanged();
  Follow();
}

RectTransform::~RectTransform() {
  if (m_watched) m_watched->SetWatcher(nullptr);
}

void RectTransform::OnFilled() {
  // Margins count once after a fill, and only along an axis whose anchors differ. Left 10 and
  // right 30 with pivot 0.5 give a size delta of -40 and a position of 10 - 20 = -10; in a parent
  // 200 wide, the rectangle runs from 10 to 170.
  if (std::exchange(m_margin.given, false)) {
    if (m_anchor.min.x != m_anchor.max.x) {
      m_size.x = -m_margin.left - m_margin.right;
      m_position.x = m_margin.left + m_size.x * m_pivot.x;
    }
    if (m_anchor.min.y != m_anchor.max.y) {
      m_size.y = -m_margin.bottom - m_margin.top;
      m_position.y = m_margin.bottom + m_size.y * m_pivot.y;
    }
  }
  Follow();
}

// ---------------------------------------------------------------- placing

void RectTransform::SetAnchors(Vec2 min, Vec2 max) {
  // Position and size delta keep their numbers, so the rectangle itself may jump or change its
  // size.
  m_anchor = {min, max};
  Follow();
}

void RectTransform::SetPivot(Vec2 pivot) {
  m_pivot = pivot;
  Follow();
}

void RectTransform::SetAnchoredPosition(Vec2 position) {
  m_position = position;
  Follow();
}

void RectTransform::SetSizeDelta(Vec2 delta) {
  m_size = delta;
  Follow();
}

void RectTransform::SetOffsets(Vec2 min, Vec2 max) {
  // min is measured from the lower left anchor and max from the upper right one, so a max inside a
  // stretched parent is negative.
  m_size = max - min;
  m_position = min + m_size * m_pivot;
  Follow();
}

void RectTransform::FillParent(const Margin& margin) {
  m_anchor = {{0, 0}, {1, 1}};
  SetOffsets({margin.left, margin.bottom}, {-margin.right, -margin.top});
}

void RectTransform::SetSize(Vec2 size) {
  const Vec2 parent = ParentRect().Size();
  // Takes off what the anchors already stretch: 300 in a parent of 400 with anchors 0 and 1 is a
  // delta of -100. With such anchors the size still follows the parent later.
  SetSizeDelta(size - parent * (m_anchor.max - m_anchor.min));
}

// Layouts count from the left or the top, while y grows upwards, so the anchor moves to that edge
// and y is negated. Position 20 and size 50 with pivot 0.5 give y = -20 - 25 = -45, and the upper
// edge lies at -20.
void RectTransform::Place(int axis, float position, float size) {
  const Vec2 before = m_position, sizeBefore = m_size;
  float& anchorMin = axis == 0 ? m_anchor.min.x : m_anchor.min.y;
  float& anchorMax = axis == 0 ? m_anchor.max.x : m_anchor.max.y;
  const float anchor = axis == 0 ? 0.0f : 1.0f;
  const bool sameAnchor = anchorMin == anchor && anchorMax == anchor;
  anchorMin = anchorMax = anchor;
  if (axis == 0) {
    m_size.x = size;
    m_position.x = position + size * m_pivot.x;
  } else {
    m_size.y = size;
    m_position.y = -position - size * (1 - m_pivot.y);
  }
  if (!sameAnchor || m_position != before || m_size != sizeBefore) Follow();
}

Rect RectTransform::ParentRect() const {
  const RectTransform* parent = ParentOf(GetNode());
  return parent ? parent->m_rect : Rect();
}

Vec2 RectTransform::AnchorPoint(const Rect& parent) const {
  // Between differing anchors, the pivot picks the point: with 0 and 1, a pivot of 0.25 lies a
  // quarter of the way along the parent.
  return parent.Min() + parent.Size() * (m_anchor.min + (m_anchor.max - m_anchor.min) * m_pivot);
}

void RectTransform::Follow() {
  Node& node = GetNode();
  const Rect parent = ParentRect();
  const Vec2 place = AnchorPoint(parent) + m_position;
  const Vec3 before = node.LocalPosition();
  if (before.XY() != place) {
    // Tells OnMoved that this move comes from here; otherwise it would work out the anchored
    // position again from the result.
    m_placing = true;
    node.SetLocalPosition({place, before.z});
    m_placing = false;
  }
  const Vec2 size = parent.Size() * (m_anchor.max - m_anchor.min) + m_size;
  const Rect rect{-m_pivot.x * size.x, -m_pivot.y * size.y, size.x, size.y};
  // The rectangle is relative to the pivot, so a mere move ends here. Children need nothing then,
  // as their places are relative to this node.
  if (rect == m_rect) return;
  m_rect = rect;
  MarkBoundsStale();
  if (m_roles.graphic) m_roles.graphic->SetDirty();
  Layout::Changed(*this);
  for (size_t i = 0; i < node.Children().size(); ++i) {
    if (RectTransform* child = Of(*node.Children()[i])) child->Follow();
  }
  // Last, so that listeners find the children already following the new size.
  if (!Resized.IsEmpty()) Resized.Notify("Resized");
}

void RectTransform::OnMoved() {
  if (!m_placing) m_position = GetNode().LocalPosition().XY() - AnchorPoint(ParentRect());
  // Only the parent's bounds depend on where this node is; its own are kept in its own space.
  if (RectTransform* parent = ParentOf(GetNode())) parent->MarkBoundsStale();
}

void RectTransform::OnParentChanged() { Follow(); }

void RectTransform::OnChildrenChanged() {
  MarkBoundsStale();
  // Without a driver here, no size or place depends on which children there are.
  if (!m_roles.drivers.empty()) Layout::Changed(*this);
}

// ---------------------------------------------------------------- in the world

std::array<Vec3, 4> RectTransform::WorldCorners() const {
  const Affine& world = GetNode().World();
  return {world.Point(m_rect.Min()), world.Point(Vec2{m_rect.x, m_rect.Top()}), world.Point(m_rect.Max()),
          world.Point(Vec2{m_rect.Right(), m_rect.y})};
}

std::optional<Vec2> RectTransform::ToLocal(Vec2 world) const {
  const Affine& space = GetNode().World();
  // Zero when the node is scaled to nothing or stands edge-on, where no single local point belongs
  // to a place. With right (2, 0) and up (0, 2) it is 4, and a point (10, 6) from the origin
  // becomes (5, 3).
  const float determinant = space.right.x * space.up.y - space.right.y * space.up.x;
  if (std::abs(determinant) < 1e-12f) return std::nullopt;
  const Vec2 from = world - space.origin.XY();
  return Vec2{(from.x * space.up.y - from.y * space.up.x) / determinant,
              (from.y * space.right.x - from.x * space.right.y) / determinant};
}

void RectTransform::MarkBoundsStale() {
  // Above one that is stale, all are.
  RectTransform* at = this;
  // Stops at the first that is stale already, so marking the same branch again costs little.
  for (; at && !at->m_boundsStale; at = ParentOf(at->GetNode())) at->m_boundsStale = true;
}

Rect RectTransform::ContentBounds() {
  const Node& node = GetNode();
  // What is cached is in this node's space; the steps after it carry it into the parent's. Moving,
  // turning or scaling this node therefore leaves its own cache valid.
  if (m_boundsStale) {
    m_boundsStale = false;
    m_bounds = m_roles.graphic ? Around(m_rect, m_roles.graphic->DrawnRect()) : Rect();
    for (Node* child : node.Children()) {
      if (!child->IsActive()) continue;
      RectTransform* rectangle = Of(*child);
      // Nobody tells when something moves below a node without one.
      m_bounds = Around(m_bounds, rectangle ? rectangle->ContentBounds() : kEverywhere);
    }
  }
  // Before any placing, so that a node that draws nothing doesn't add its mere position to the
  // parent's bounds.
  if (m_bounds.IsEmpty()) return {};
  if (node.LocalRotation() != Quat()) {
    return WorldBounds(Affine::From(node.LocalPosition(), node.LocalRotation(), node.LocalScale()), m_bounds);
  }
  const Vec2 place = node.LocalPosition().XY(), scale = node.LocalScale().XY();
  const Vec2 a = place + m_bounds.Min() * scale, b = place + m_bounds.Max() * scale;
  // A negative scale swaps the corners: 0 to 10 at scale -1 becomes 0 and -10, hence x = -10 and a
  // width of 10.
  return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(b.x - a.x), std::abs(b.y - a.y)};
}

}  // namespace engine
