#pragma once
// Small movements that things at home make now and then, so that home lives while nobody touches it. In
// between all stands still, and nothing is drawn.
#include <string>
#include <vector>

#include "engine/loop/Task.h"
#include "engine/motion/Animation.h"

namespace home {

struct IdleMovement {
  std::vector<std::string> clips;  // in turn
  float firstWait = 0, pause = 5;  // seconds
};

engine::Task<> MoveNowAndThen(engine::Ref<engine::Animation> animation, IdleMovement movement,
                              engine::CancelToken whileQuiet);

}  // namespace home
