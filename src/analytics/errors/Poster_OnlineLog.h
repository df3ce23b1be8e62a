#pragma once
// Turns on the lines that follow a player's windows from afar: ui::UIServices::OnlineLog.
#include "config/posters/PosterBase.h"

namespace analytics {

class Poster_OnlineLog : public config::PosterOf<Poster_OnlineLog> {
 public:
  Poster_OnlineLog() : PosterOf("poster-9bg3jkr7f") {}
};

}  // namespace analytics
