/*
 * Supplies the bubble-specific parts of a charged spout: its timing and sounds, how many bubbles
 * to blow and when to stop. Setting it off only queues it with the FSM among the second-stage
 * blockers, and it chooses no cells itself.
 */
#include "board/blockers/single/BubbleMachineBlocker.h"

#include "board/blockers/core/SpoutTargets.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/moves/FSM.h"

namespace board {

const Spout::Style& BubbleMachineBlocker::GetStyle() const {
  static constexpr Style style{.Pop_Time = 0.05f,
                               .PopFail_Time = 0.25f,
                               .PopX_Offset = -0.1f,
                               .Orgin_Scale = 0.25f,
                               .Max_Scale = 1,
                               .Fly_Speed = 4,
                               .Fly_TrailPath = "",
                               .CurveType = CollectCurveType::enFlyBubble,
                               .ThrowSound = 104,
                               .LandSound = 405};
  return style;
}

int BubbleMachineBlocker::NormalPopCount() const {
  return PopCountOf(BlockerID::bubble_id, ChargedSpoutBlocker::NormalPopCount());
}

void BubbleMachineBlocker::SetOff() { FSM::Instance().AddSecondStageBlockers(this); }

// Closed means that the level asks for bubbles and needs no more of them. In a level without a
// bubble target it stays open.
bool BubbleMachineBlocker::IsClosed() const {
  const TiledMap& map = Level().Map();
  return map.CheekLevelHaveTarget(BlockerID::bubble_id) && !map.IsTargetNeeded(BlockerID::bubble_id);
}

// One with IsTabDestroy set is already on its way out, so it is not closed.
void BubbleMachineBlocker::OnTargetCollectComplete(int targetId) {
  if (targetId == BlockerID::bubble_id && !IsTabDestroy) Close();
}

}  // namespace board
