#pragma once
// The game doesn't use this yet.
// The flight of something collected on the interface; "UICollectAnimation" in the pool.
#include "board/flights/FlightAnimation.h"
#include "engine/ui/Image.h"

namespace board {

class UICollectAnimation final : public FlightAnimation {
 public:
  engine::Ref<engine::Image> sprRenderer, shadowRenderer;
  FIELDS(sprRenderer, shadowRenderer)
  void InitAnimation(engine::Asset<engine::Sprite> sprite, CollectData data,
                     engine::Asset<engine::Sprite> shadow = {});

 protected:
  void OnEnd() override;
};

}  // namespace board
