#pragma once
// The game doesn't use this yet.
// Darken a page but for what is to be seen of it.
#include "ui/guides/GuideBackdrop.h"

namespace ui {

// Follows one thing, and takes all touches while that is shown.
class HighLightMask : public GuideBackdrop {
 public:
  engine::Ref<engine::RectTransform> targetRectTransform;
  FIELDS_AND(GuideBackdrop, targetRectTransform)

  void OnLate() override;
  void FillMesh(engine::GraphicMesh& mesh) override;
  bool IsHit(engine::Vec2) const override { return m_isValid; }

 private:
  bool m_isValid = false;
};

// With a hole, round or not, through which touches go.
class HollowBlockMask : public GuideBackdrop {
 public:
  enum class HoleShape { Circle, Rect };
  friend constexpr auto EnumNames(HoleShape) { return std::array{"Circle", "Rect"}; }
  HoleShape holeShape = HoleShape::Circle;
  bool blockHoleClick = false;
  FIELDS_AND(GuideBackdrop, holeShape, blockHoleClick)

  void SetHole(engine::Vec2 center, engine::Vec2 size);
  // Around it, with room at all sides. Without one there is no hole.
  void SetHoleByTarget(engine::Ref<engine::RectTransform> target, float padding, float verticalOffset = 0);
  void ClearHole() { SetHoles({}); }
  bool HasHole() const { return !Holes().empty(); }
  bool IsInHole(engine::Vec2 local) const;

  bool IsHit(engine::Vec2 local) const override { return blockHoleClick || !IsInHole(local); }

 private:
  float DistanceTo(const engine::Rect& hole, engine::Vec2 at) const override;
};

}  // namespace ui
