/*
 * Lets the nest fly off when it comes to rest on a cell with no next one. StopFalling finds that
 * out and calls FlyOff, which hides the nest after a short animation and pops the bats onto chosen
 * targets. The blocker ends after the pop, whether it succeeds or fails, or at once if the level
 * triggers no immediate effects.
 */
#include "board/blockers/multi/MovableBatNestBlocker.h"

#include "board/blockers/core/SpoutTargets.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/TiledMapMono.h"
#include "board/view/TiledMono.h"

namespace board {
namespace {

constexpr float kFliesOff = 0.35f;  // seconds
constexpr int kSoundBatNestOpens = 605, kVibrateBats = 141;

}  // namespace

const Spout::Style& MovableBatNestBlocker::GetStyle() const {
  static constexpr Style style{
      .Pop_Time = 0.15f, .PopEnd_Time = 0.16f, .NormalPopCount = 2, .LandSound = 402};
  return style;
}

void MovableBatNestBlocker::Reborn(int id, int parent) {
  MovableMultitiledBlocker::Reborn(id, parent);
  ResetPop();
}

void MovableBatNestBlocker::OnBoardBuilt() {
  // Follows the cells to the last one, the same end that StopFalling tests for, so the exit is
  // shown where the nest will leave.
  Tiled* ground = SelfTiled;
  while (ground && ground->GetNextTiled()) ground = ground->GetNextTiled();
  if (ground && ground->Mono) ground->Mono->ShowExit();
}

void MovableBatNestBlocker::OnPlayDropEndAnimation(Direction) { PlayCommonAnimation("nest_fall_end"); }

void MovableBatNestBlocker::StopFalling(Direction toDir) {
  MovableMultitiledBlocker::StopFalling(toDir);
  if (!IsGone() && SelfTiled && !SelfTiled->GetNextTiled()) FlyOff();
}

void MovableBatNestBlocker::FlyOff() {
  IsTabDestroy = true;
  Level().Stage().PlayLimitSound(kSoundBatNestOpens);
  Level().Stage().Vibrate(kVibrateBats);
  PlayCommonAnimation("nest_fly");
  m_departure.StartHolding(kFliesOff, [this] {
    PlayCrushParticle(true);
    SetActive(false);
    if (!Level().IsTriggerImmediateEffect()) return void(End());
    PopOnto(SpoutTargets(CantAsBlockerTargetType::BatNest).Choose(PopCountOf(Id(), NormalPopCount())));
  });
}

// The level counted on them.
void MovableBatNestBlocker::OnPopFailEnd() {
  // Must be the same count that FlyOff asked targets for, or the level's goal would be off by the
  // difference.
  Level().Map().ChangeTargetCount(BlockerID::bat_id, -PopCountOf(Id(), NormalPopCount()));
  EndPop(false);
  End();
}

}  // namespace board
