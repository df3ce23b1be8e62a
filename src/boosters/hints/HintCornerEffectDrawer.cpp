/*
 * Marks the box around a set of cells with four corner effects and later gives them back to the
 * pool. Show starts with Hide, so a new call replaces the old corners, and m_corners keeps the
 * nodes until then.
 */
#include "boosters/hints/HintCornerEffectDrawer.h"

#include "board/view/TiledMapMono.h"
#include "level/LevelManager.h"

namespace boosters {
namespace {

constexpr const char* kCorner = "HintCorner";
constexpr float kHalfCell = 0.464f;  // from the middle of the outermost cells

}  // namespace

void HintCornerEffectDrawer::Show(const Cells& cells) {
  Hide();
  board::TiledMapMono* view = level::LevelManager::Instance().Map().Mono();
  if (!view || cells.empty()) return;
  engine::Vec3 low = cells.front()->LocalPosition(), high = low;
  for (const board::Tiled* tiled : cells) {
    const engine::Vec3 at = tiled->LocalPosition();
    low = {std::min(low.x, at.x), std::min(low.y, at.y), at.z};
    high = {std::max(high.x, at.x), std::max(high.y, at.y), at.z};
  }
  // Cells at x 1 and 2 give edges at 0.536 and 2.464.
  const float left = low.x - kHalfCell, right = high.x + kHalfCell;
  const float bottom = low.y - kHalfCell, top = high.y + kHalfCell;
  // The order belongs to the angles below: each corner is turned 90 degrees further than the one
  // before, starting with 0 at the upper right.
  const engine::Vec2 places[] = {{right, top}, {left, top}, {left, bottom}, {right, bottom}};
  for (int i = 0; i < 4; ++i) {
    engine::Node* corner = view->TakeEffect(kCorner, {places[i].x, places[i].y, low.z});
    // Corners taken so far are already in m_corners, so Hide still returns them.
    if (!corner) return;
    corner->SetLocalAngle(90.0f * float(i));
    m_corners.emplace_back(corner);
  }
}

void HintCornerEffectDrawer::Hide() {
  for (const auto& corner : std::exchange(m_corners, {})) {
    if (corner) assets::ResourcePool::Instance().Push(kCorner, corner.Get());
  }
}

}  // namespace boosters
