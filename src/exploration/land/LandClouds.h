#pragma once
// The clouds over a land: large white puffs, and small ones along the edge of what is open. The chip lets them shrink
// where the mask opens; those that have gone aren't drawn any more.
#include "engine/draw/Renderer.h"
#include "engine/draw/Vertex.h"
#include "exploration/land/LandPlan.h"
#include "exploration/land/MapCloudMask.h"

namespace exploration {

class LandClouds final : public engine::Renderer {
 public:
  void Show(int mapId, const MapCloudMask& mask);
  void Refresh();  // an area begins to open, or has done so

  engine::Rect Bounds() const override;
  void Draw(engine::DrawList& list) override;

 private:
  struct Puff {
    engine::Vec2 middle;
    float radius = 0, drift = 0;
    engine::Vec2 inMask;
    std::vector<int> edgeOf;  // small ones are only seen along an open area: one of these
  };
  engine::Ref<const MapCloudMask> m_mask;
  std::vector<Puff> m_puffs;        // the highest first
  std::vector<const Puff*> m_left;  // those that are there now
  std::shared_ptr<engine::Material> m_material, m_base;
  std::vector<engine::Vertex> m_corners;
};

}  // namespace exploration
