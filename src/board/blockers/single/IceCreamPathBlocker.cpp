/*
 * Draws one cell of the track from the level's path data. WayIn and WayOut find the directions of
 * the cells before and after, and ShowPiece turns the pair into an icon shape and an angle.
 */
#include "board/blockers/single/IceCreamPathBlocker.h"

#include "board/blockers/core/CellPath.h"
#include "board/blockers/core/StageIcon.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"

namespace board {

// The cell before is the neighbour whose next cell is this one. If no side matches, the result is
// None, as for the first cell of a track.
Direction IceCreamPathBlocker::WayIn() const {
  for (Direction way : kSides) {
    const Tiled* neighbour = SelfTiled->Neighbor(way);
    if (neighbour && NextOf(neighbour->TiledTableData().iceCreamPathData) == SelfTiled->Guid()) return way;
  }
  return Direction::None;
}

Direction IceCreamPathBlocker::WayOut() const {
  const Tiled* next = Level().Map().GetTiledByGUID(NextOf(SelfTiled->TiledTableData().iceCreamPathData));
  return next ? WayTo(*SelfTiled, *next) : Direction::None;
}

// The icons are those of a straight piece, an end and a corner.
void IceCreamPathBlocker::ShowPiece(Direction before, Direction next) {
  if (!Mono()) return;
  const PathPiece piece = PieceBetween(before, next);
  Mono()->ShowIcon(StageIcon(TableData().data.IconId, piece.shape));
  Mono()->GetNode().SetLocalAngle(piece.angle);
}

void IceCreamPathBlocker::SetRenderData() {
  if (SelfTiled) ShowPiece(WayIn(), WayOut());
}
void IceCreamPathBlocker::OnSetEnd() {
  // The neighbour's path data still points here, so WayIn() would still find it; None is passed in
  // its place.
  if (SelfTiled) ShowPiece(Direction::None, WayOut());
}

}  // namespace board
