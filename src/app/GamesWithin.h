#pragma once
// Games within the game that a start option opens alone, for those who draw their levels. The event that a game belongs
// to hands them in.
#include <string>

#include "core/ServiceBase.h"
#include "engine/loop/Task.h"

namespace app {

struct GamesWithin : core::ServiceBase<GamesWithin> {
  // The machine shoots first, so many times. False: there is no such level.
  virtual bool PlayKnockBall(int /*level*/, int /*shots*/) { return false; }
};

// Films of the land under clouds, likewise.
struct FilmsWithin : core::ServiceBase<FilmsWithin> {
  virtual engine::Task<> Play(std::string /*film*/) { co_return; }  // until it begins
};

}  // namespace app
