/*
 * Supplies the timing, sounds and targets of a charged spout that throws ice, and its departure.
 * Close plays the sound and the burst at once, but End() follows after a timer of 0.16 seconds.
 */
#include "board/blockers/single/IceMachineBlocker.h"

#include "board/blockers/core/SpoutTargets.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/TiledMapMono.h"

namespace board {
namespace {

constexpr int kSoundOpened = 730, kSoundLeaves = 731;  // those of the hits before lie below
constexpr float kLeaves = 0.16f;                       // seconds

}  // namespace

const Spout::Style& IceMachineBlocker::GetStyle() const {
  static constexpr Style style{.Pop_Time = 0.16f,
                               .PopEnd_Time = 0.16f,
                               .PopFail_Time = 0.16f,
                               .Min_Fly_Time = 0.52f,
                               .Fly_TrailPath = "IceMachineTrail",
                               .ThrowSound = 732,
                               .LandSound = 402};
  return style;
}

std::vector<Tiled*> IceMachineBlocker::ChooseTargets() {
  return SpoutTargets(CantAsBlockerTargetType::IceMachine).Choose(NormalPopCount());
}

// The sounds are numbered upwards to the last hit: 2 hits left give 728, 1 gives 729 and 0 gives
// 730.
int IceMachineBlocker::HitSound(int hitsLeft) const { return kSoundOpened - hitsLeft; }

void IceMachineBlocker::Close() {
  Level().Stage().PlayLimitSound(kSoundLeaves);
  if (TiledMapMono* view = Level().Map().Mono()) view->ShowEffect("IceMachineDestroy", LocalPosition());
  // Set before the timer starts, so the machine already counts as being destroyed while it waits
  // for End().
  IsTabDestroy = true;
  m_leaveTimer.StartHolding(kLeaves, [this] { End(); });
}

}  // namespace board
