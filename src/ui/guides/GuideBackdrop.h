#pragma once
// Darkens the screen but for holes with soft, round edges, which close in on what they show.
//
//   "GuideBackdrop": { "color": "#10254B80", "softness": 30, "radius": 44 }
#include <vector>

#include "engine/motion/Tween.h"
#include "engine/ui/Graphic.h"

namespace ui {

class GuideBackdrop : public engine::Graphic {
 public:
  float softness = 30, radius = 44;  // of the holes' edges and corners; units
  float glow = 0;                    // of a light line around them, up to 1
  FIELDS_AND(engine::Graphic, softness, radius, glow)

  void SetHoles(std::vector<engine::Rect> holes);  // in its node's space
  void CloseIn();                                  // from far around them
  bool areHolesOpen = true;                        // taps go through them

  void FillMesh(engine::GraphicMesh& mesh) override;
  bool IsHit(engine::Vec2 local) const override;

 protected:
  const std::vector<engine::Rect>& Holes() const { return m_holes; }
  virtual float DistanceTo(const engine::Rect& hole, engine::Vec2 at) const;  // below 0 inside

 private:
  float DarknessAt(engine::Vec2 at) const;  // from 0 to 1
  engine::Color ColorAt(engine::Vec2 at) const;
  std::vector<float> Cuts(float from, float to, bool isAcross) const;
  std::vector<engine::Rect> m_holes;
  float m_around = 0;  // how much larger they still are, on each side
  engine::Tween m_closing;
};

}  // namespace ui
