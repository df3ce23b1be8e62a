// Experiments whose settings no feature reads: reports name the player's group in them, and that is all they are for.
#include "config/posters/PosterBase.h"

namespace experiments {

class Poster_Local_Test : public config::PosterOf<Poster_Local_Test> {
 public:
  Poster_Local_Test() : PosterOf("poster-l-a23u7csm2", "mistrel_veracity") {}
};

class Poster_GameCompletetionRate : public config::PosterOf<Poster_GameCompletetionRate> {
 public:
  Poster_GameCompletetionRate() : PosterOf("poster-9i7zqbez0", "mistrel_level_completion_calculation_new") {}
};

}  // namespace experiments
