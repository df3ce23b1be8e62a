#pragma once
// Whether the board can finish the level without a booster, and by which move.
#include <optional>

#include "board/moves/PossibleMoves.h"
#include "boosters/hints/BoostTipTargetGroup.h"

namespace boosters {

// One move that finishes all that is left: two special pieces, one that goes off, or a match.
std::optional<board::MatchTipsData> FindLastMove(board::TiledMap& map, const BoostTipTargets& targets);

// Special pieces can do it within so many moves, each set off by itself.
bool CanSpecialsFinish(board::TiledMap& map, const BoostTipTargets& targets, int moves);

}  // namespace boosters
