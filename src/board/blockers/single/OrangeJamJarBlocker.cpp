/*
 * Takes a jar through its hits. While a parent stage is left, a hit only strips the cover; the
 * last hit takes a falling hold and starts two timers in a row. Pop then bags the jar's own cell,
 * Spread deals with the cells beside it, and End finishes the jar.
 */
#include "board/blockers/single/OrangeJamJarBlocker.h"

#include "board/blockers/core/BlockerManager.h"
#include "board/blockers/single/CandyBagBlocker.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"

namespace board {
namespace {

constexpr int kSoundCover = 302, kSoundJamPops = 303;
// The own cell is bagged 0.35 s after the last hit, and those beside it 0.05 s later, at 0.4 s.
constexpr float kPops = 0.35f, kSpreads = 0.05f;  // seconds

// A candy, and the bag around it.
void Wrap(Tiled& tiled, int bagId, bool isCenter) {
  tiled.AddBlocker(BlockerManager::Instance().Build(BlockerID::candy_id, &tiled));
  // The candy is already on the cell when the bag is laid. If the result is null or no candy bag,
  // the cast gives null and the drawing below is skipped.
  Blocker* laid = tiled.UpdateToSpecial(
      bagId, {.bornEffect = BornEffect::commonBorn, .playRebound = false, .needTarget = false});
  auto* bag = dynamic_cast<CandyBagBlocker*>(laid);
  if (!bag) return;
  bag->PlayUpdateEffect(isCenter);
  bag->PlayCommonAnimation("candybag_wrapped");
  bag->RefreshBg();
  bag->RefreshNearBg();
}

// Free is an empty cell, or one with a plain piece that is neither matched nor falling and has no
// middle blocker.
bool IsFree(const Tiled& tiled) {
  if (tiled.IsEmptyTiled()) return true;
  const Blocker* first = tiled.MatchBlocker();
  return first && first->IsBaseBlocker() && IsBaseBlock(first->Id()) && first->IsNotTriggerMatched() &&
         !first->Falling && !tiled.MiddleBlocker();
}

}  // namespace

Blocker* OrangeJamJarBlocker::DestroyStage(Tiled* tiled) {
  if (ParentId() > 0) {
    Level().Stage().PlayLimitSound(kSoundCover);
    Blocker* left = ObstacleBlocker::DestroyStage(tiled);
    SetMarkMatch(false);  // the same move may hit it again
    return left;
  }
  IsTabDestroy = CrushState = true;
  m_hold = FallingHold::Take();
  PlayCommonAnimation("ele_anim_orangejamjar_jar");
  m_destroyWaitAniTimer.Start(kPops, [this] { Pop(); });
  return this;
}

void OrangeJamJarBlocker::Pop() {
  Level().Stage().PlayLimitSound(kSoundJamPops);
  PlayCrushParticle(true);
  SetActive(false);
  SelfTiled->CanMoveBlocker = nullptr;  // it makes room, and ends once the jam has spread
  Wrap(*SelfTiled, BlockerID::bag_have_candy_b_id, true);
  m_delayOtherTiledTimer.Start(kSpreads, [this] { Spread(); });
}

void OrangeJamJarBlocker::Spread() {
  std::vector<Tiled*> free;
  for (Direction way : kSides) {
    Tiled* tiled = SelfTiled->Neighbor(way);
    if (!tiled || Level().IsSelected(*tiled)) continue;
    // A bag that is there already is upgraded instead of wrapped again.
    if (auto* bag = dynamic_cast<CandyBagBlocker*>(tiled->MatchBlocker())) {
      bag->UpgradeCandyBag();
    } else if (IsFree(*tiled)) {
      free.push_back(tiled);
    }
  }
  // Every free cell gets its bag before the first fall check, so the checks see the finished
  // board.
  for (Tiled* tiled : free) {
    if (Blocker* piece = tiled->CanMoveBlocker) piece->ImediateDestroyWithoutOther(true);
    Wrap(*tiled, BlockerID::bag_have_candy_a_id, false);
  }
  // Beside the new bags pieces may slide now.
  for (Tiled* tiled : free) {
    for (Direction way : kSides) {
      if (Tiled* beside = tiled->Neighbor(way)) beside->CheckTriggerFall(true);
    }
  }
  End();
}

}  // namespace board
