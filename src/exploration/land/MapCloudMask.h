#pragma once
// How far the clouds over the land are open: 0 where they are whole, 1 where they have gone. Each area has points, and when
// it opens, a soft brush grows at each. The chip draws them all onto a small picture, `_FogDissolveMask`, from which
// shaders paint clouds and their shadow; nothing is drawn while none opens.
//
//   mask->SetMapCloudPoints(points);
//   mask->UnlockAreaByMapInit({0, 1});                         // as the player left it
//   EventDispatcher::Notify(event::OnShowUnlockCloudArea, 2);  // before the player's eyes
#include <memory>
#include <unordered_map>

#include "engine/base/Handler.h"
#include "engine/base/Math.h"
#include "engine/scene/Node.h"
#include "exploration/land/MapCloudPoints.h"

namespace engine {
class Material;
class RenderTexture;
}  // namespace engine

namespace exploration {

class MapCloudMask : public engine::Component {
 public:
  static constexpr int BrushLayer = 29;  // of nodes that only the picture's own camera sees
  static MapCloudMask* Instance();

  void SetMapCloudPoints(std::vector<PBMapCloudPointData> points);  // all is closed then
  void UnlockAreaById(int areaGroupId);
  void UnlockAreaByMapInit(const std::vector<int>& areaGroupIds);
  void ResetAllArea();
  float SampleDissolveAtWorldPos(engine::Vec3 worldPos) const;  // needs no picture
  bool IsAreaOpen(int areaGroupId) const;                       // or opening
  bool IsOpening() const;
  engine::HandlerList<> Changed;  // an area begins to open, or has done so

  // Tells a material where the picture lies: `_FogMask`, its lower left corner and its size.
  void Describe(engine::Material& material) const;
  engine::Vec2 ToMask(engine::Vec2 point) const;  // 0 to 1 across it

  void OnEnabled() override;
  void OnDisabled() override;
  void OnLate() override;
  void OnDestroyed() override;

 private:
  friend class CloudBrushes;
  struct Area {
    std::vector<size_t> points;
    bool isOpen = false;
    double since = 0;  // Time::Scaled
  };
  static constexpr int kCell = 2;  // units; points are found by it
  static int64_t CellOf(int x, int y) { return int64_t(x) << 32 | uint32_t(y); }
  void Unlock(int areaGroupId, bool atOnce);
  float Progress(const PBMapCloudPointData& point) const;
  void MakePicture();

  std::vector<PBMapCloudPointData> m_points;
  std::unordered_map<int, Area> m_areas;
  std::unordered_map<int64_t, std::vector<size_t>> m_cells;
  float m_widest = 0;
  double m_openUntil = 0;
  bool m_isSettled = false;  // the picture shows the end of it
  engine::Rect m_place;
  std::shared_ptr<engine::RenderTexture> m_picture;
  engine::Ref<engine::Node> m_lens;
};

}  // namespace exploration
