#pragma once
// The ground of a land, at any zoom, with the scenery on it that isn't deep under clouds.
#include "engine/draw/Renderer.h"
#include "engine/draw/SpriteRenderer.h"
#include "exploration/land/LandClouds.h"
#include "exploration/land/LandPlan.h"
#include "exploration/land/MapCloudMask.h"

namespace exploration {

class LandGround final : public engine::Renderer {
 public:
  void Show(int mapId, const MapCloudMask& clouds, const LandRecords& records);
  void LeaveOutBelow(const LandClouds& clouds) { m_clouds = &clouds; }
  void RefreshScenery();         // an area opens
  void SetClock(float seconds);  // moves the sea

  engine::Rect Bounds() const override;
  void Draw(engine::DrawList& list) override;
  void OnLate() override;  // the explorer is seen through what stands before her

 private:
  struct Scenery {
    engine::Node* node;
    std::vector<int> areas;  // whose clouds hide it while all are closed
    engine::Node* top;       // above the clouds, if it peeks out of them
  };
  void AddScenery(const LandScenery& scenery, const LandPlan& plan);
  engine::SpriteRenderer* AddPicture(const LandScenery& scenery);
  bool AreCloudsAround(const engine::Node& thing) const;

  const LandRecords* m_records = nullptr;
  engine::Ref<const MapCloudMask> m_mask;
  engine::Ref<const LandClouds> m_clouds;
  std::shared_ptr<engine::Material> m_material;
  std::vector<engine::Vertex> m_corners;
  std::vector<Scenery> m_scenery;
};

}  // namespace exploration
