/*
 * Plays a figure on a spring that is pushed back step by step and finally leaps along its line. It
 * reads the same level list as the sawmill. OnStep and OnRest frame each push; Leave replaces the
 * usual ending with a wait and then JumpOut.
 */
#include "board/blockers/multi/SpringGuardBlocker.h"

#include "board/map/LevelContext.h"
#include "config/level/LevelScriptableData.h"

namespace board {
namespace {

constexpr int kSoundRests = 20001, kSoundSpring = 20002, kSoundGuardJumps = 20003, kVibrateJump = 152;
constexpr float kGetsReady = 0.5f, kFlies = 0.7f;  // seconds

}  // namespace

const std::vector<config::SawmillAndRomanBlockData>& SpringGuardBlocker::Records() const {
  return Level().CurrentLevelScriptableData->SawmillList;
}

void SpringGuardBlocker::OnStep(int /*stepsLeft*/) {
  PlayCommonAnimation("Head_hit_start");
  Level().Stage().PlayLimitSound(kSoundSpring);
}

void SpringGuardBlocker::OnRest() {
  PlayCommonAnimation("Head_hit_end");
  Level().Stage().PlayLimitSound(kSoundRests);
}

void SpringGuardBlocker::Leave() {
  IsTabDestroy = true;
  m_hold = FallingHold::Take();
  PlayCommonAnimation("guard_final");
  Later(kGetsReady, [this] { JumpOut(); });
}

void SpringGuardBlocker::JumpOut() {
  // The parts leave their cells before the sweep is created and run from the anchor along Way().
  RemoveAllCom(true);
  Level().Stage().PlayOneShot(kSoundGuardJumps);
  Level().Stage().Vibrate(kVibrateJump);
  PlayCommonAnimation("guard_flies");
  EffectController& sweep = EffectControllerFactory::PopController([] {});
  sweep.CreateEffect(EffectType::SpringGuardCrush, SelfTiled, m_effData, {.direction = Way()});
  sweep.Execute();
  // End waits for the flight: 0.5 s of getting ready and 0.7 s in the air, 1.2 s after Leave.
  Later(kFlies, [this] { End(); });
}

}  // namespace board
