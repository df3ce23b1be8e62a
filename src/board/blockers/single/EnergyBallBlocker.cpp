/*
 * Lets a ball with a ParentId above 0 go through the usual obstacle stages, while one without
 * swells for 0.55 seconds, sets off a bomb effect and ends when that effect calls back.
 */
#include "board/blockers/single/EnergyBallBlocker.h"

#include "board/cells/Tiled.h"
#include "board/map/LevelContext.h"
#include "board/view/BlockerMono.h"

namespace board {
namespace {

constexpr int kSoundCharges = 429, kSoundEnergyBursts = 595, kVibrateCharge = 135;
constexpr float kSwells = 0.55f;  // seconds before it bursts

}  // namespace

// Fully charged, it can hardly keep still.
void EnergyBallBlocker::OnShown() {
  ObstacleBlocker::OnShown();
  if (ParentId() < 1) Mono()->PlayLoop("energyball_full");
}

Blocker* EnergyBallBlocker::DestroyStage(Tiled* tiled) {
  if (ParentId() > 0) {
    Level().Stage().PlayLimitSound(kSoundCharges);
    Level().Stage().Vibrate(kVibrateCharge);
    return ObstacleBlocker::DestroyStage(tiled);
  }
  IsTabDestroy = CrushState = true;
  SetMarkMatch(true);
  Level().Stage().PlayLimitSound(kSoundEnergyBursts);
  PlayCommonAnimation("ele_anim_energyball_anim");
  m_delayAnimTimer.StartHolding(kSwells, [this] { Burst(); });
  return this;
}

// Hides the ball at once but leaves End to the effect's callback. By then the ball may be gone, so
// the callback holds a BlockerRef and checks it before the call.
void EnergyBallBlocker::Burst() {
  m_hold = FallingHold::Take();
  PlayCrushParticle(true);
  SetActive(false);
  EffectController& blast = EffectControllerFactory::PopController([self = BlockerRefTo(this)] {
    if (self) self->End();
  });
  blast.CreateEffect(EffectType::EnergyBallDestroyBomb, SelfTiled, m_effData);
  blast.Execute();
}

}  // namespace board
