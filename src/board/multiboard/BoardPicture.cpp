/*
 * Builds the picture of a board from its own floor and from copies of the pieces in the rows asked
 * for, both ends included, and works out the rectangle that the board fills in the world.
 */
#include "board/multiboard/BoardPicture.h"

#include "board/map/TiledMap.h"
#include "board/view/TiledMapMono.h"

namespace board {

engine::Node* TakeBoardPicture(TiledMap& map, int firstRow, int lastRow) {
  if (!map.Mono()) return nullptr;
  engine::Node* picture = map.Mono()->TakeFloor();
  for (const Blocker* blocker : map.AllBlockers()) {
    const Tiled* tiled = blocker->SelfTiled;
    if (!blocker->Mono() || !tiled || tiled->Row() < firstRow || tiled->Row() > lastRow) continue;
    blocker->Mono()->Copy()->SetParent(picture);
  }
  return picture;
}

engine::Rect AreaOf(const TiledMap& map) {
  constexpr float kFrame = 0.3f, kWayOn = 0.62f;  // what goes on below it is hinted at
  // Cell positions are centres, so the edge lies half a cell further out.
  const float left = (float(map.BoardLeftCol()) - 0.5f) * Tiled::WIDTH - kFrame;
  const float bottom = -(float(map.BoardBottomRow()) + 0.5f) * Tiled::HEIGHT - kFrame - kWayOn;
  return {map.Position().x + left, map.Position().y + bottom, map.BoardWorldWidth() + 2 * kFrame,
          map.BoardWorldHeight() + 2 * kFrame + kWayOn};
}

}  // namespace board
