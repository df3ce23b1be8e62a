#pragma once
// Home while a round is open: a map of its own lies over the finished place, with a look for each cup. Who builds
// meanwhile sees the place.
#include "engine/draw/SpriteRenderer.h"

namespace level {

class InfiniteLevelBg : public engine::Component {
 public:
  engine::Ref<engine::SpriteRenderer> Ground;
  FIELDS(Ground)

  static void Refresh();       // it comes with a round, and goes with it
  static void RefreshTheme();  // as the cup that the player has seen last
  void OnLate() override;
};

}  // namespace level
