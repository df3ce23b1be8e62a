/*
 * Breaks one stage of the coin with its sound, and with the last stage also takes a hit off the
 * sacred stone beneath.
 */
#include "board/blockers/single/SacredStoneCoinBlocker.h"

#include "board/cells/Tiled.h"
#include "board/map/LevelContext.h"

namespace board {
namespace {

constexpr int kSoundGem = 703, kSoundCoin = 704;

}  // namespace

Blocker* SacredStoneCoinBlocker::DestroyStage(Tiled* tiled) {
  // Read before the base call, which may change the stage.
  const bool isLast = ParentId() < 1;
  Level().Stage().PlayLimitSound(isLast ? kSoundCoin : kSoundGem);
  Blocker* left = ObstacleBlocker::DestroyStage(tiled);
  Blocker* stone = isLast && tiled ? tiled->MiddleBlocker() : nullptr;
  if (stone && IsSacredStone(stone->Id())) stone->Entity().DecrHP();
  return left;
}

}  // namespace board
