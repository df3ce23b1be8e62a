#pragma once
// What the level in play has brought to the champions clash, where it counts at once. A level that was cut off goes on
// with it, so that a move that is made again counts once.
#include <string>

#include "engine/base/Fields.h"

namespace events {

struct ChampionsClashLevelScore {
  std::string opponent;     // another one in each stage of each run; empty: none is played
  int stageScore = 0;       // the player's
  int base = 0, total = 0;  // of the level, and after what doubles it
  FIELDS(opponent, stageScore, base, total)
};

}  // namespace events
