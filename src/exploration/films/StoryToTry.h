#pragma once
// The start option --story: a film alone, on a land that is as far open as it is when the film comes.
#include <string>

#include "engine/loop/Task.h"

namespace exploration {

// Until it begins; one that isn't there is told, with those that are.
engine::Task<> TryStory(std::string film);

}  // namespace exploration
