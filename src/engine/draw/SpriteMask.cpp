/*
 * Enters the mask in the draw order while it is enabled, and turns its sprite into a world-space
 * shape with the picture and alpha cutoff that go with it.
 */
#include "engine/draw/SpriteMask.h"

#include "engine/draw/DrawList.h"
#include "engine/draw/DrawOrder.h"
#include "engine/scene/Node.h"

namespace engine {

void SpriteMask::OnEnabled() { DrawOrder::Add(*this); }
void SpriteMask::OnDisabled() { DrawOrder::Remove(*this); }

void SpriteMask::AddShape(std::vector<DrawList::MaskShape>& shapes) const {
  if (!sprite) return;
  const Affine& world = GetNode().World();
  DrawList::MaskShape shape{{}, sprite->Triangles(), sprite->Picture().get(), alphaCutoff};
  for (const Sprite::Corner& corner : sprite->Corners()) {
    shape.corners.push_back({world.Point(corner.position), corner.uv});
  }
  // No corners means a plain rectangle: PlaceQuad writes exactly four, so there must be room
  // first.
  if (shape.corners.empty()) {
    shape.corners.resize(4);
    PlaceQuad(shape.corners.data(), world, sprite->DrawnBounds(), sprite->DrawnUv(), 0xFFFFFFFF);
  }
  shapes.push_back(std::move(shape));
}

}  // namespace engine
