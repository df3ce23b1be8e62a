/*
 * While hit points remain a hit only cracks the sugar; at zero the release sounds and the blocker
 * is destroyed.
 */
#include "board/blockers/single/CandyJarBearBlocker.h"

#include "board/map/LevelContext.h"

namespace board {
namespace {

constexpr int kSoundCandyJarCracks = 174, kSoundFree = 175;

}  // namespace

Blocker* CandyJarBearBlocker::DestroyStage(Tiled* tiled) {
  if (CurHP > 0) return Crack(kSoundCandyJarCracks, "diamond_1");
  Level().Stage().PlayLimitSound(kSoundFree);
  return RealDestroy(tiled);
}

}  // namespace board
