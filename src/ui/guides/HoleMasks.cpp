/*
 * Turns a target's corners into holes in the backdrop. One mask looks at its target anew in every
 * OnLate and draws nothing while that isn't shown; the other gets its hole by a call, and lets
 * touches through where IsInHole says so, unless blockHoleClick is set.
 */
#include "ui/guides/HoleMasks.h"

#include <algorithm>

namespace ui {
namespace {

using engine::Rect;
using engine::RectTransform;
using engine::Vec2;

Rect RectIn(const RectTransform& page, const RectTransform& target) {
  const auto corners = target.WorldCorners();  // from the lower left, clockwise
  const engine::Vec3 low = page.GetNode().ToLocal(corners[0]), high = page.GetNode().ToLocal(corners[2]);
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

}  // namespace

void HighLightMask::OnLate() {
  const bool isValid = targetRectTransform && targetRectTransform->GetNode().IsActiveInHierarchy();
  // Redrawn on a change, as FillMesh leaves the mesh empty without a valid target.
  if (std::exchange(m_isValid, isValid) != isValid) SetDirty();
  if (isValid) SetHoles({RectIn(Rectangle(), *targetRectTransform)});
}

void HighLightMask::FillMesh(engine::GraphicMesh& mesh) {
  if (m_isValid) GuideBackdrop::FillMesh(mesh);
}

void HollowBlockMask::SetHole(Vec2 center, Vec2 size) {
  // An empty size means no hole, which also keeps DistanceTo from dividing by zero.
  if (size.x <= 0 || size.y <= 0) return ClearHole();
  if (holeShape == HoleShape::Circle) radius = std::max(size.x, size.y) / 2;
  SetHoles({{center.x - size.x / 2, center.y - size.y / 2, size.x, size.y}});
}

void HollowBlockMask::SetHoleByTarget(engine::Ref<RectTransform> target, float padding,
                                      float verticalOffset) {
  if (!target) return ClearHole();
  const Rect around = RectIn(Rectangle(), *target);
  // Padding counts on both sides: a width of 100 with 10 becomes 120.
  SetHole(around.Center() + Vec2{0, verticalOffset}, around.Size() + Vec2{2 * padding, 2 * padding});
}

bool HollowBlockMask::IsInHole(Vec2 local) const {
  return HasHole() && (holeShape == HoleShape::Rect ? Holes().front().Contains(local)
                                                    : DistanceTo(Holes().front(), local) <= 0);
}

float HollowBlockMask::DistanceTo(const Rect& hole, Vec2 at) const {
  if (holeShape == HoleShape::Rect) return GuideBackdrop::DistanceTo(hole, at);
  const Vec2 half = hole.Size() / 2, out = at - hole.Center();
  // The distance to an ellipse, nearly: with both halves 50 and a point 60 from the middle, reach
  // is 1.2 and slope 0.024, which gives 1.2 * 0.2 / 0.024 = 10. In the very middle slope is 0, and
  // the smaller half is taken, negative as inside.
  const float reach = Vec2{out.x / half.x, out.y / half.y}.Length();  // 1 on the edge
  const float slope = Vec2{out.x / (half.x * half.x), out.y / (half.y * half.y)}.Length();
  return slope > 0 ? reach * (reach - 1) / slope : -std::min(half.x, half.y);
}

}  // namespace ui
