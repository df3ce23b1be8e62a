#pragma once
// The game doesn't use this yet.
// Colour texts and pictures.
//
//   "Text": { "text": "Level 7" }, "ColorGradient": { "OneColor": "#FFF3B0", "TwoColor": "#F99A14" }
#include "engine/ui/Graphic.h"

namespace ui {

// From one colour to another, over each letter or over the whole.
class ColorGradient : public engine::MeshEffect {
 public:
  enum class Whole { Every, Whole };
  enum class GradientType { TopToDown, DownToTop, LeftToRight, RightToLeft, LeftSlope, RightSlope };
  friend constexpr auto EnumNames(Whole) { return std::array{"Every", "Whole"}; }
  friend constexpr auto EnumNames(GradientType) {
    return std::array{"TopToDown", "DownToTop", "LeftToRight", "RightToLeft", "LeftSlope", "RightSlope"};
  }
  engine::Color OneColor, TwoColor{0, 0, 0, 1};
  Whole m_Whole = Whole::Every;
  GradientType m_GradientType = GradientType::TopToDown;
  FIELDS(OneColor, TwoColor, m_Whole, m_GradientType)
  void ModifyMesh(engine::GraphicMesh& mesh) override;
};

// The upper corners of each letter in one colour, the lower ones in another; with a shadow of its own.
class GradientTextShadow : public engine::MeshEffect {
 public:
  engine::Color topColor, bottomColor{0, 0, 0, 1};
  bool useEffect = false;
  engine::Color effectColor{0, 0, 0, 0.5f};
  engine::Vec2 effectDistance{1, -1};
  FIELDS(topColor, bottomColor, useEffect, effectColor, effectDistance)
  void ModifyMesh(engine::GraphicMesh& mesh) override;
};

// An outline of copies of the graphic in eight directions.
class GUISpriteOutline : public engine::MeshEffect {
 public:
  engine::Color effectColor{0, 0, 0, 0.5f};
  engine::Vec2 effectDistance{1, -1};
  bool useGraphicAlpha = true;
  float bevelAngleCoefficient = 0.7071f;
  FIELDS(effectColor, effectDistance, useGraphicAlpha, bevelAngleCoefficient)
  void ModifyMesh(engine::GraphicMesh& mesh) override;
};

}  // namespace ui
