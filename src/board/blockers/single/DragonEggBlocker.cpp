/*
 * Cracks stage by stage and, at the last, sends a dragon to another cell. DestroyStage picks the
 * cell and starts the flight, and the landing or failure callbacks finish it. A shared
 * DragonFlyingCount holds the dragons in the air, so take-off and landing must keep it in balance.
 */
#include "board/blockers/single/DragonEggBlocker.h"

#include "board/blockers/core/ObstacleCounters.h"
#include "board/blockers/core/SpoutTargets.h"
#include "board/cells/Tiled.h"
#include "board/map/LevelContext.h"

namespace board {

const Spout::Style& DragonEggBlocker::GetStyle() const {
  static constexpr Style style{.Pop_Time = 0.016f,
                               .PopEnd_Time = 0.35f,
                               .PopFail_Time = 0,
                               .PopY_Offset = 0,
                               .Orgin_Scale = 0.8f,
                               .FlyHoverTime = 0.15f,
                               .CurveType = CollectCurveType::enPopDragon,
                               .NormalPopCount = 1,
                               .ThrowSound = 20015};
  return style;
}

bool DragonEggBlocker::CountsAsDrop(int dropId) const {
  // An egg stands for its dragon until it is gone.
  return IsDragon(dropId) ? !IsGone() : SpoutBaseBlocker::CountsAsDrop(dropId);
}

bool DragonEggBlocker::IsSpecialMatchTarget(int targetId) const {
  return IsDragon(targetId) || SpoutBaseBlocker::IsSpecialMatchTarget(targetId);
}

Blocker* DragonEggBlocker::DestroyStage(Tiled* /*tiled*/) {
  PlayCrushParticle(true);
  // StepDown returns false when there is no further stage, which makes this the hit that frees the
  // dragon.
  const bool isLast = !StepDown();
  SetMarkMatch(false);  // the same move may hit it again
  if (!isLast || !Level().IsTriggerImmediateEffect()) return this;
  IsTabDestroy = true;
  PopOnto(ChooseHouseTargets(NormalPopCount()), BlockerID::dragon_id);
  // With no cell to fly to, the egg stays in sight and nothing is added to the count.
  if (PopTiledList.empty()) return this;
  SetActive(false);
  // OnPopSucCallBack takes one off again for each landing.
  Obstacles().DragonFlyingCount += int(PopTiledList.size());
  return this;
}

Blocker* DragonEggBlocker::DestroyAll(Tiled* tiled) {
  // Skips the stages that are left, so that the base class starts from the last one.
  while (StepDown()) {}
  return SpoutBaseBlocker::DestroyAll(tiled);
}

engine::Node* DragonEggBlocker::FigureFor(const Tiled& /*to*/) {
  return NewFigure("DragonBlock", "collection_flying");
}

void DragonEggBlocker::OnPopSucCallBack(Tiled& tiled, int childId) {
  --Obstacles().DragonFlyingCount;
  SpoutBaseBlocker::OnPopSucCallBack(tiled, childId);
}

// The next hit tries again.
void DragonEggBlocker::OnPopFailCallBack() {
  SpoutBaseBlocker::OnPopFailCallBack();
  CurHP = 1;
  SetMarkMatch(false);
}

}  // namespace board
