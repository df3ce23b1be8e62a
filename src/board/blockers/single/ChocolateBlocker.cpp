/*
 * Draws chocolate as part of a joined sheet and animates a cell that has just been laid. While it
 * grows the cell shows its own icon; when the wait is over the icon is cleared and the sheet is
 * redrawn here and around.
 */
#include "board/blockers/single/ChocolateBlocker.h"

#include "board/cells/Tiled.h"
#include "board/map/LevelContext.h"
#include "board/view/BlockerMono.h"

namespace board {
namespace {

constexpr int kSoundEaten = 191;
constexpr float kJoins = 0.15f, kFreezes = 0.5f;  // seconds: beside other chocolate, and at the rim

}  // namespace

// Not where a tile hides it.
bool ChocolateBlocker::IsJoined(const Tiled& neighbour, int /*sheet*/) const {
  const Blocker* cover = neighbour.TopBlocker();
  return SameOn(neighbour) && !(cover && IsTile(cover->Id()) && !cover->IsDestroy());
}

void ChocolateBlocker::PlayExpandAnim(Direction way) {
  if (IsGone() || !SelfTiled) return;
  if (Mono()) Mono()->ShowIcon(TableData().data.IconId);
  PlayCommonAnimation("chocolate_grows");
  const Tiled* ahead = way == Direction::None ? nullptr : SelfTiled->Neighbor(way);
  // Only a way up to Right with no joined chocolate ahead counts as the rim and waits 0.5 s; None
  // and the ways after Right wait 0.15 s.
  const bool isRim = way != Direction::None && way <= Direction::Right && !(ahead && IsJoined(*ahead, 0));
  Later(isRim ? kFreezes : kJoins, [this] {
    if (Mono()) Mono()->Icon->sprite = nullptr;
    RefreshBg();
    RefreshNearBg();
  });
}

Blocker* ChocolateBlocker::DestroyStage(Tiled* tiled) {
  IsTabDestroy = true;
  Level().Stage().PlayLimitSound(kSoundEaten);
  RefreshNearBg();
  return RealDestroy(tiled);
}

}  // namespace board
