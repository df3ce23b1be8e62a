#pragma once
// The clouds over a land: large white puffs in heaps, and small ones along the edge of what is open. The chip lets them shrink
// where the mask opens; those that have gone aren't drawn any more, and of those that rest only what others leave in sight.
#include "engine/draw/Renderer.h"
#include "engine/draw/Vertex.h"
#include "engine/loop/Task.h"
#include "exploration/land/LandPlan.h"
#include "exploration/land/MapCloudMask.h"

namespace exploration {

class LandClouds final : public engine::Renderer {
 public:
  void Show(int mapId, const MapCloudMask& mask);
  void Refresh();  // an area begins to open, or has done so
  const std::vector<engine::Rect>& GroundInSight() const { return m_shown.ground; }

  engine::Rect Bounds() const override;
  void Draw(engine::DrawList& list) override;

 private:
  struct Puff {
    engine::Vec2 middle;
    float radius = 0, drift = 0;
    float light = 1;  // below 1 towards the foot of a heap
    engine::Vec2 inMask;
    std::vector<int> edgeOf;  // small ones are only seen along an open area: one of these
    engine::Rect Place() const { return {middle.x - radius, middle.y - radius, 2 * radius, 2 * radius}; }
  };
  struct Part {
    const Puff* of;
    engine::Rect place;
    bool isAtRest = false;
  };
  struct Shown {
    std::vector<Part> puffs;           // the highest first
    std::vector<engine::Rect> gaps;    // where the ground could be seen between them
    std::vector<engine::Rect> ground;  // these, and where it is seen
  };
  engine::Task<> LeaveOutWhatIsCovered(engine::CancelToken);
  bool IsOpenAround(engine::Vec2 corner) const;  // of a unit

  engine::Ref<const MapCloudMask> m_mask;
  engine::Rect m_place;
  std::vector<Puff> m_puffs;  // the highest first
  Shown m_shown;
  int m_changes = 0;
  std::shared_ptr<engine::Material> m_material, m_base;
  std::vector<engine::Vertex> m_corners;
};

}  // namespace exploration
