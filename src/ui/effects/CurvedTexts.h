#pragma once
// Bend a text.
//
//   "Text": { "text": "Well done!" }, "GUICircleText": { "Radius": 900 }
#include "ui/effects/Letters.h"

namespace ui {

class CurveEffect : public engine::MeshEffect, public engine::PropertyOwner {
 public:
  void OnPropertyChanged(engine::Effect) override { SetDirty(); }
};

// Onto an arc whose highest point is the middle of the text; a negative radius makes it the lowest.
class GUICircleText : public CurveEffect {
 public:
  engine::Property<float> Radius{this, 100};   // 0: straight
  engine::Property<float> SpaceCoff{this, 1};  // how far the letters lie apart
  FIELDS(Radius, SpaceCoff)
  void ModifyMesh(engine::GraphicMesh& mesh) override;
};

// Templates write these names, too.
class GUIArcText : public GUICircleText {};
class CommonCurveTextEffect : public GUICircleText {};

// Around a circle, letter by letter at the same angle from each other.
class CurvedText : public CurveEffect {
 public:
  engine::Property<float> radius{this, 100};
  engine::Property<float> letterSpacing{this, 12}, startAngle{this, 90};  // degrees; 90 is the top
  FIELDS(radius, letterSpacing, startAngle)
  void ModifyMesh(engine::GraphicMesh& mesh) override;
};

}  // namespace ui
