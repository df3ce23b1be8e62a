#pragma once
#include <string>

#include "engine/scene/Node.h"

namespace minigames {

// Particles over the part of a journey's picture that this node belongs to; they leave by themselves.
void ShowJourneyEffect(const std::string& name, const engine::Node& place);

}  // namespace minigames
