#include "board/view/BoardViews.h"

#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/TiledMapMono.h"

namespace board {

void ShowComposeFlight(const Blocker& piece, const Tiled& to) {
  if (TiledMapMono* view = Level().Map().Mono()) view->ShowComposeFlight(piece, to.LocalPosition());
}

void ShowSwap(const Tiled& src, const Tiled& dest, bool isBackMove) {
  TiledMapMono* view = Level().Map().Mono();
  if (view && !isBackMove) {
    view->ShowSwapFlash((src.LocalPosition() + dest.LocalPosition()) * 0.5f, src.Row() == dest.Row());
  }
}

}  // namespace board
