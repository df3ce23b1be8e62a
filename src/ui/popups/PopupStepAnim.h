#pragma once
// The game doesn't use this yet.
// The star that flies out of each move that is left when a level is won.
#include "assets/ResourcePool.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/Curve.h"

namespace ui {

class PopupStepAnim : public assets::AssetBehaviour {
 public:
  engine::Curve curveX, curveY;  // its way; their ends are set to those of each flight
  engine::Ref<engine::SpriteRenderer> star;
  FIELDS(curveX, curveY, star)

  void InitAnimation(engine::Vec2 startPos, engine::Vec2 endPos);
  void OnFrame() override;

 private:
  engine::Curve m_x, m_y;
  bool m_isFlying = false;
  float m_seconds = 0, m_progress = 0;
};

}  // namespace ui
