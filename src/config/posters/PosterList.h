#pragma once
// The posters of the game, one for each group of remote settings.
#include <vector>

namespace config {

class PosterBase;
std::vector<const PosterBase*> AllPosters();  // by their names; those of over experiments, too

}  // namespace config
