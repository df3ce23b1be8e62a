/*
 * Gives one step of time to each kind of movement in turn, particles last, and on a reset clears
 * tweens, chance and voices, which are shared by the whole program.
 */
#include "engine/motion/Motion.h"

#include "engine/motion/Animation.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Chance.h"
#include "engine/motion/Skeleton.h"
#include "engine/motion/TweenState.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/sound/Voices.h"

namespace engine {

void AdvanceMotion(float seconds) {
  AdvanceTweens(seconds);
  Animation::AdvanceAll(seconds);
  Animator::AdvanceAll(seconds);
  Skeleton::AdvanceAll(seconds);
  ParticleSystem::AdvanceAll(seconds);
}

void ResetMotion() {
  ResetTweens();
  ResetChance();
  Voices::Instance().Reset();
}

}  // namespace engine
