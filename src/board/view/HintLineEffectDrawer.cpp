#include "board/view/HintLineEffectDrawer.h"

#include <algorithm>

#include "assets/AssetManager.h"
#include "assets/ResourcePool.h"
#include "board/LevelContext.h"
#include "board/TiledMap.h"
#include "board/view/TiledMapMono.h"

namespace board {
namespace {

constexpr const char* kSegment = "HintLineEffect";

}  // namespace

// A segment on every side where the neighbour isn't one of them.
void HintLineEffectDrawer::Show(const std::vector<Tiled*>& tileds) {
  Hide();
  TiledMapMono* view = Level().Map().Mono();
  if (!view || !assets::AssetManager::IsValidAsset(kSegment)) return;
  constexpr struct {
    Direction way;
    float x, y, angle;
  } kSides[] = {{Direction::Up, 0, 1, 0},
                {Direction::Down, 0, -1, 0},
                {Direction::Left, -1, 0, 90},
                {Direction::Right, 1, 0, 90}};
  for (const Tiled* tiled : tileds) {
    for (const auto& side : kSides) {
      if (std::find(tileds.begin(), tileds.end(), tiled->Neighbor(side.way)) != tileds.end()) continue;
      engine::Node* segment = assets::ResourcePool::Instance().Pop(kSegment, &view->GetNode());
      if (!segment) return;
      segment->SetLocalPosition(tiled->LocalPosition() +
                                engine::Vec3(side.x * Tiled::WIDTH / 2, side.y * Tiled::HEIGHT / 2));
      segment->SetLocalAngle(side.angle);
      segment->SetActive(true);
      m_segments.emplace_back(segment);
    }
  }
}

void HintLineEffectDrawer::Hide() {
  for (auto& segment : m_segments) {
    if (segment) assets::ResourcePool::Instance().Push(kSegment, segment.Get());
  }
  m_segments.clear();
}

}  // namespace board
