/*
 * Keeps three things in step: CurHP, the dogs seen standing and the target count. DestroyCom lays
 * down as many dogs as CurHP has dropped, and OnBoardSettled lets one get up for each move without
 * a hit. Both set m_lastStep, from which the idle moves are counted.
 */
#include "board/blockers/multi/DogBoxBlocker.h"

#include "board/blockers/core/BlockerMemory.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"

namespace board {
namespace {

constexpr int kSoundDown = 593, kSoundUp = 594, kSoundKennelGoes = 433;

}  // namespace

void DogBoxBlocker::OnCreated(const config::LevelBlockData* saved) {
  FilledBoxBlocker::OnCreated(saved);
  // A new kennel counts idle moves from now on; a saved one keeps the step that Remember stores.
  if (!saved) m_lastStep = Level().CurUseStep();
  m_standing = CurHP;
  ShowAnew();
}

void DogBoxBlocker::Remember(BlockerMemory& memory) { memory("LastStep", m_lastStep); }

void DogBoxBlocker::OnShown() {
  FilledBoxBlocker::OnShown();
  // Dogs from index CurHP upwards lie: with four dogs and CurHP 2 these are dogs 2 and 3.
  for (int dog = CurHP; dog < DogCount(); ++dog) Mono()->ShowLastPose("dog_lies_down", ThingName(dog));
}

void DogBoxBlocker::LayDown(int dog) {
  if (Mono()) Mono()->ShowLastPose("dog_lies_down", ThingName(dog));
  if (Mono()) Mono()->Play("dog_lies_down", ThingName(dog));
  Level().Stage().PlayLimitSound(kSoundDown);
}

void DogBoxBlocker::GetUp(int dog) {
  if (Mono()) Mono()->Play("dog_gets_up", ThingName(dog));
  Level().Stage().PlayLimitSound(kSoundUp);
}

Blocker* DogBoxBlocker::DestroyCom(MultiTiledComBlocker& part) {
  m_lastStep = Level().CurUseStep();
  PlayCommonAnimation("box_shakes");
  // If one blow takes CurHP from 4 to 2, dogs 3 and 2 lie down in one call and the target falls by
  // two.
  for (; m_standing > CurHP; --m_standing) {
    LayDown(m_standing - 1);
    if (m_standing > 1) Level().Map().ChangeTargetCount(BlockerID::dog_box_id, -1);
  }
  if (CurHP > 0) {
    SetMarkMatch(false);  // the same move may hit it again
  } else {
    Leave();
  }
  return &part;
}

Blocker* DogBoxBlocker::RealDestroyCom(MultiTiledComBlocker& part) {
  CurHP = 0;
  return DestroyCom(part);
}

// The last dog counts as the kennel goes.
void DogBoxBlocker::Leave() {
  constexpr float DELAY_DESTROY_TIME = 0.45f;
  IsTabDestroy = true;
  CheckBlockSquareStateChange(SquareBlockStateChangeType::Destroy);
  m_hold = FallingHold::Take();
  Later(DELAY_DESTROY_TIME, [this] {
    Level().Stage().PlayLimitSound(kSoundKennelGoes);
    End();
  });
}

void DogBoxBlocker::OnBoardSettled() {
  // Last hit in step 5 and now step 7 gives 2, so up to two dogs get up; a hit in this step gives
  // 0.
  const int idle = Level().CurUseStep() - m_lastStep;
  for (int i = 0; i < idle && CurHP > 0 && CurHP < DogCount(); ++i) {
    if (!Level().Map().IsTargetNeeded(BlockerID::dog_box_id)) break;
    Level().Map().ChangeTargetCount(BlockerID::dog_box_id, 1);
    // Index CurHP is the lowest dog that lies, so this has to come before SetHP.
    GetUp(CurHP);
    SetHP(CurHP + 1);
    m_standing = CurHP;
  }
  m_lastStep = Level().CurUseStep();
}

}  // namespace board
