#pragma once
// Draws the particles of the ParticleSystem on its node, the oldest first.
#include "engine/draw/Renderer.h"
#include "engine/draw/Vertex.h"

namespace engine {

class ParticleRenderer final : public Renderer {
 public:
  void Draw(DrawList& list) override;
  Rect Bounds() const override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnLate() override;

 private:
  // Below a canvas it is drawn right over that, unless it was given a place of its own.
  bool m_followsCanvas = false;
  int m_ownLayer = 0;             // its node's, which has that of the canvas meanwhile
  std::vector<Vertex> m_corners;  // kept for their memory
};

}  // namespace engine
