#pragma once
// What a page has just shown flies in an arc to where it will stay:
//
//   Answer([this] { rewards::FlyCopy(uiview->Clock->GetNode(), {.place = tab, .then = &ShowItThere}); });
#include <functional>

#include "engine/scene/Node.h"

namespace rewards {

struct CopyFlight {
  engine::Ref<engine::Node> place;
  float hold = 0;  // seconds before it leaves
  float landingScale = 0.4f;
  int startAudio = 222;
  std::function<void()> then = {};  // also when there is nowhere to fly
};

void FlyCopy(const engine::Node& original, CopyFlight flight);

}  // namespace rewards
