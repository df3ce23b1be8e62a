#pragma once
// The cursor that a game controller moves. Shown while one is plugged in.
#include "engine/ui/Image.h"

namespace app {

class GamepadCursorView : public engine::Component {
 public:
  static void Create();  // once; it hides itself

  engine::Ref<engine::Image> image;
  engine::Asset<engine::Sprite> idleSprite, heldSprite;
  FIELDS(image, idleSprite, heldSprite)
  void OnLate() override;
};

}  // namespace app
