#include "engine/draw/SpriteMask.h"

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
  if (shape.corners.empty()) {
    const Rect place = sprite->DrawnBounds(), uv = sprite->DrawnUv();
    shape.corners = {{world.Point({place.x, place.y}), {uv.x, uv.y}},
                     {world.Point({place.x, place.Top()}), {uv.x, uv.Top()}},
                     {world.Point({place.Right(), place.Top()}), {uv.Right(), uv.Top()}},
                     {world.Point({place.Right(), place.y}), {uv.Right(), uv.y}}};
  }
  shapes.push_back(std::move(shape));
}

}  // namespace engine
