#pragma once
// What experiments may change about the areas.
#include "config/posters/PosterBase.h"

namespace areas {

class Poster_MiniBuild : public config::PosterOf<Poster_MiniBuild> {
 public:
  Poster_MiniBuild() : PosterOf("poster-86bwcwlfi", "", true) {}
  int GetTotalTaskN() const {
    return 1;
  }  // so many first tasks bring the player to the building by themselves
  bool GetRapidBuildSwitch() const { return true; }
};

class Poster_MiniBuildAreasConsume
    : public config::PosterOf<Poster_MiniBuildAreasConsume, config::PosterBaseForRemoteListener> {
 public:
  Poster_MiniBuildAreasConsume() : PosterOf("poster-9c14tb19h", "mistrel_minibuild_area_consume") {}
  int GetConsumeConfigID() const { return GetIntValue("consume_id", 1); }
  void RemoteValueGet() override;
};

}  // namespace areas
