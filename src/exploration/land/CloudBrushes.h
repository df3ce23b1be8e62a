#pragma once
// Draws the open places in the clouds onto their picture.
#include "engine/draw/Renderer.h"
#include "exploration/land/MapCloudMask.h"

namespace exploration {

class CloudBrushes final : public engine::Renderer {
 public:
  MapCloudMask* mask = nullptr;  // whose node is above this one
  engine::Rect Bounds() const override { return mask->m_place; }
  void Draw(engine::DrawList& list) override;
};

}  // namespace exploration
