#pragma once
// The places are drawn wider than a phone, as far as a tablet shows them. What is cut off at the edge of the page goes
// on beyond it, mirrored: sky, ground and what frames them.
#include "engine/draw/Renderer.h"

namespace areas {

class GoesOnAside final : public engine::Renderer {
 public:
  // To the pictures at and below the node that reach an edge of the page, whose node this is.
  static void AddTo(engine::Node& node, const engine::Node& page);

  void Draw(engine::DrawList& list) override;
  engine::Rect Bounds() const override;

 private:
  engine::Ref<const engine::Node> m_page;
};

}  // namespace areas
