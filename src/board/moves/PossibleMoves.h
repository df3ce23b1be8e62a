#pragma once
// Every move that the board offers, each with what it would yield: for hints, and for machines that play.
#include <vector>

#include "board/blockers/core/BlockerRef.h"
#include "board/cells/Direction.h"
#include "board/moves/ComposeMode.h"

namespace board {

class Tiled;
class TiledMap;

struct MatchTipsData {
  ComposeMode Mode = ComposeMode::none;
  Tiled* Orign = nullptr;                       // whose piece is moved
  Direction TargetDirection = Direction::None;  // None: it is tapped
  BlockerRefs TipsBlockers;                     // the pieces that take part
  std::vector<Tiled*> ShapeTileds;              // the cells of the match; none for two special pieces
};

// In the order in which they are found. The board is left as it was.
std::vector<MatchTipsData> FindPossibleMoves(TiledMap& map);

// What two special pieces do together. The stronger one comes first: the other way round it is none.
ComposeMode PairMode(int id, int other);

// Whether a lollipop takes this piece's colour when they are swapped. Obstacles that have one refuse.
bool CanSwapWithLollipop(const Blocker& piece);

}  // namespace board
