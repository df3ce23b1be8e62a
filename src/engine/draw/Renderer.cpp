/*
 * Keeps renderers in the draw order while they are enabled, and works out upright bounds in the
 * world.
 */
#include "engine/draw/Renderer.h"

#include <algorithm>

#include "engine/draw/DrawOrder.h"
#include "engine/scene/Node.h"

namespace engine {

void Renderer::OnEnabled() { DrawOrder::Add(*this); }
void Renderer::OnDisabled() { DrawOrder::Remove(*this); }
int Renderer::CameraLayer() const { return GetNode().Layer(); }

Rect WorldBounds(const Affine& world, const Rect& local) {
  const Vec2 center = world.Point(local.Center()).XY();
  // Absolute values keep mirrored axes from cancelling out. A 4 x 2 rectangle turned by 90 degrees
  // becomes 2 wide and 4 high.
  const float x = std::abs(world.right.x * local.width) + std::abs(world.up.x * local.height);
  const float y = std::abs(world.right.y * local.width) + std::abs(world.up.y * local.height);
  return {center.x - x / 2, center.y - y / 2, x, y};
}

}  // namespace engine
