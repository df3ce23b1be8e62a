#pragma once
// What was collected on its way to where it is counted, with its shadow. TiledMapMono makes and keeps them.
#include "board/flights/FlightAnimation.h"
#include "engine/draw/SpriteRenderer.h"

namespace board {

class CollectAnimation final : public FlightAnimation {
 public:
  // A template names them; else they are made.
  engine::Ref<engine::SpriteRenderer> sprRenderer, shadowRenderer;
  FIELDS(sprRenderer, shadowRenderer)

  // Either picture may be missing. The shadow is turned by so many degrees more.
  void InitAnimation(engine::Asset<engine::Sprite> sprite, CollectData data,
                     engine::Asset<engine::Sprite> shadow = {}, engine::Vec3 shadowOffsetAngle = {});
  void InitAnimation(int blockId, CollectData data);  // with the pictures that its row names; -1: none

 protected:
  void OnMoved(float time) override;
  void OnEnd() override;

 private:
  void TurnBalloon(float time);
  engine::Vec3 m_lastPos;
  float m_upright = 0;  // popcorn: degrees a step, once it turns upright
};

}  // namespace board
