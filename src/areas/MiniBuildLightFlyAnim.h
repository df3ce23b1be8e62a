#pragma once
#include <vector>

#include "engine/loop/Task.h"
#include "engine/scene/Node.h"

namespace areas {

// A light leaves each of these places, level at first, and bends into the target. Done when the last is
// there.
engine::Task<> PlaySpineFinishEffect(std::vector<engine::Vec3> startPointList, engine::Vec3 endPoint,
                                     float flyTime, engine::Ref<engine::Node> parent);

}  // namespace areas
