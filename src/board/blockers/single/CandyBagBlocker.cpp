/*
 * Keeps the number of wrappings in CurHP, which also picks the picture. Jam adds to it through
 * UpgradeCandyBag; DestroyStage reads what a hit has left and either shows the bag anew or passes
 * on to Open, which removes the bag and any candy in it.
 */
#include "board/blockers/single/CandyBagBlocker.h"

#include <algorithm>

#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"
#include "board/view/TiledMapMono.h"

namespace board {
namespace {

constexpr int kMostWrappings = 5, kWrappingIcons = 31052;       // and the number of wrappings
constexpr float kCandyGoes = 0.02f, kMatchesAfterCandy = 0.3f;  // seconds

}  // namespace

// Three wrappings give icon 31055. The clamp keeps a bag at 0 on 31053, the picture for one.
int CandyBagBlocker::PictureIcon() const { return kWrappingIcons + std::clamp(CurHP, 1, kMostWrappings); }

void CandyBagBlocker::UpgradeCandyBag() {
  PlayUpdateEffect(false);
  CurHP = std::min(CurHP + 1, kMostWrappings);
  ShowAnew();
  PlayCommonAnimation("candybag_wrapped");
}

void CandyBagBlocker::PlayUpdateEffect(bool isCenter) {
  if (TiledMapMono* view = Level().Map().Mono())
    view->ShowEffect(isCenter ? "OrangeJamJarDestroy" : "OrangeJamDestroy", LocalPosition());
}

Blocker* CandyBagBlocker::DestroyStage(Tiled* tiled) {
  if (CurHP < 1 && tiled) return Open(*tiled);
  PlayCrushParticle(true);
  if (!StepDown()) ShowAnew();  // one that was wrapped again has no stage for it
  SetMarkMatch(false);
  return this;
}

Blocker* CandyBagBlocker::DestroyAll(Tiled* tiled) {
  // At 0, DestroyStage opens the bag at once if it has a cell, however many wrappings were left.
  CurHP = 0;
  return DestroyStage(tiled);
}

Blocker* CandyBagBlocker::Open(Tiled& tiled) {
  IsTabDestroy = true;
  RefreshNearBg();
  const Blocker* candy = tiled.MiddleBlocker();
  if (candy && candy->Id() == BlockerID::candy_id) {
    // The candy is looked up again when the time is up, as the cell may hold something else by
    // then.
    After(kCandyGoes, [&tiled] {
      Blocker* left = tiled.MiddleBlocker();
      if (!left || left->Id() != BlockerID::candy_id) return;
      left->DecrHP();
      tiled.DestroyBlocker(left->Id(), false, false);
    });
  }
  tiled.DelayCheckCanMove(kMatchesAfterCandy);
  return RealDestroy(&tiled);
}

}  // namespace board
