#pragma once
// The start options --story, a film alone, on a land that is as far open as it is when the film comes; and --land, the whole
// of it.
#include <string>

#include "engine/loop/Task.h"

namespace exploration {

// Until it begins; one that isn't there is told, with those that are.
engine::Task<> TryStory(std::string film);
engine::Task<> ShowWholeLand(int lastOpenArea);

}  // namespace exploration
