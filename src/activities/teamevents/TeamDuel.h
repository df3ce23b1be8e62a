#pragma once
// The duel of two teams comes in place of the team's goal or of the contest, in turn. Until there is one, it takes
// nobody's place.
#include "core/ServiceBase.h"

namespace activities {

class TeamDuel : public core::ServiceBase<TeamDuel> {
 public:
  virtual bool TakesPlaceOf(int /*activityId*/) { return false; }  // now, for this player
};

}  // namespace activities
