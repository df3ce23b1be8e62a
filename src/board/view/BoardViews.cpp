/*
 * Shows swaps and compose flights on the screen. Flights and flashes go through the map's view and
 * are left out when there is none; the swelling of a swapped piece is a tween on its own node.
 */
#include "board/view/BoardViews.h"

#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"
#include "board/view/TiledMapMono.h"
#include "engine/motion/Tween.h"

namespace board {
namespace {

void Enlarge(const Blocker* piece, float size) {
  constexpr float kSwells = 0.08f;  // seconds
  if (!piece || !piece->Mono()) return;
  piece->Mono()->EndPushes();  // it comes back to the size that it has now
  // Two loops make one way out and one back, 0.16 seconds in all.
  engine::TweenScale(&piece->Mono()->GetNode(), size, kSwells).SetLoops(2, engine::LoopType::Yoyo);
}

}  // namespace

void ShowComposeFlight(const Blocker& piece, const Tiled& to) {
  if (TiledMapMono* view = Level().Map().Mono()) view->ShowComposeFlight(piece, to.LocalPosition());
}

void ShowSwap(const Tiled& src, const Tiled& dest, bool isBackMove) {
  TiledMapMono* view = Level().Map().Mono();
  const Blocker *back = src.CanMoveBlocker, *there = dest.CanMoveBlocker;
  Enlarge(there, 1.2f);  // it passes over the other
  // The second piece shrinks unless both are without colour.
  if (back && !(back->IsNoColor() && there && there->IsNoColor())) Enlarge(back, 0.8f);
  // A swap that goes back gets no flash.
  if (view && !isBackMove) {
    view->ShowSwapFlash((src.LocalPosition() + dest.LocalPosition()) * 0.5f, src.Row() == dest.Row());
  }
}

}  // namespace board
