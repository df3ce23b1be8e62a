#pragma once
// The floor of one cell, and the light that runs over it when something is hit there.
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Component.h"

namespace board {

class TiledMono final : public engine::Component {
 public:
  void Build(bool isDark);
  void ShowExit();  // an arrow at its lower edge: something may leave the board here
  void PlayLight();

 private:
  engine::Ref<engine::SpriteRenderer> m_light;
};

}  // namespace board
