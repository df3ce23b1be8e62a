#pragma once
// Shows the drops of a level of pins as water: each as a soft spot on a picture of its own, which a shader cuts where
// there are enough of them.
#include "engine/draw/Renderer.h"
#include "engine/draw/RenderTexture.h"
#include "minigames/pins/PullPinsEntities.h"
#include "minigames/pins/PullPinsGround.h"

namespace minigames {

class PullPinsWater final : public engine::Renderer {
 public:
  engine::Vec2 size;  // of the level, in cells
  engine::Ref<PullPinsGround> ground;
  FIELDS_AND(Renderer, size, ground)

  void OnEnabled() override;
  void OnDisabled() override;
  void OnStarted() override;
  engine::Rect Bounds() const override;
  void Draw(engine::DrawList& list) override;

 private:
  std::shared_ptr<engine::RenderTexture> m_picture;
  std::shared_ptr<engine::Material> m_material;
};

}  // namespace minigames
