/*
 * Plays the stages of the stove and makes stoves that are ready together explode in turn. OnBroken
 * starts a timer, WaitForTurn joins the queue shared by the level, and Explode runs the effect.
 * When that effect is over, its callback ends this stove and starts the next.
 */
#include "board/blockers/multi/FlamethrowerBlocker.h"

#include <algorithm>
#include <deque>

#include "board/flights/CollectData.h"
#include "board/map/LevelContext.h"
#include "board/view/BlockerMono.h"

namespace board {
namespace {

constexpr int kSoundThrowerCollects = 722, kSoundThrowerOpens = 723, kSoundThrowerHit = 724,
              kSoundThrowerBroken = 725;
constexpr int kVibrateBroken = 143;
constexpr float kFlaresUp = 0.7f;  // seconds
const engine::Vec3 kDoor(0, -0.75f);

// Several that are ready at once explode one after the other.
struct Explosions {
  std::deque<BlockerRefTo<FlamethrowerBlocker>> waiting;  // the first one runs
};

}  // namespace

void FlamethrowerBlocker::SetFlight(CollectData& flight) const {
  flight.EndPos = Position() + kDoor;
  // The time grows with the distance up to a limit: 5 units take 0.395 seconds, and from about 7.8
  // units on it stays at 0.55.
  flight.CBTime = std::min(engine::Distance(flight.StartPos, flight.EndPos) * 0.055f + 0.12f, 0.55f);
  flight.CurveType = CollectCurveType::enUIStraightMove;
}

void FlamethrowerBlocker::OnCollected(int missing) {
  CubeCollectorBlocker::OnCollected(missing);
  Level().Stage().PlayLimitSound(kSoundThrowerCollects);
}

void FlamethrowerBlocker::OnOpened() {
  Level().Stage().PlayLimitSound(kSoundThrowerOpens);
  PlayCommonAnimation("ele_anim_ElectricityBlock_open");
}

void FlamethrowerBlocker::OnHit() { Level().Stage().PlayLimitSound(kSoundThrowerHit); }

void FlamethrowerBlocker::OnBroken() {
  IsTabDestroy = CrushState = true;
  m_hold = FallingHold::Take();
  Level().Stage().PlayLimitSound(kSoundThrowerBroken);
  Level().Stage().Vibrate(kVibrateBroken);
  PlayCommonAnimation("ele_anim_ElectricityBlock_5");
  m_destroyTimer.Start(kFlaresUp, [this] { WaitForTurn(); });
}

void FlamethrowerBlocker::WaitForTurn() {
  auto& waiting = Level().Shared<Explosions>().waiting;
  waiting.emplace_back(this);
  // Only a stove that finds the queue empty starts by itself; the others are started by the one
  // before them.
  if (waiting.size() == 1) Explode();
}

void FlamethrowerBlocker::Explode() {
  SetActive(false);
  // The callback holds a reference that can be tested, since the stove may be gone when the effect
  // ends. The queue has to move on even then.
  EffectController& fire = EffectControllerFactory::PopController([self = BlockerRefTo(this)] {
    if (self) self->End();
    auto& waiting = Level().Shared<Explosions>().waiting;
    waiting.pop_front();
    // Stoves that went while they waited are dropped first, so that front() is one that still
    // exists.
    std::erase_if(waiting, [](const auto& each) { return !each; });
    if (!waiting.empty()) waiting.front()->Explode();
  });
  fire.CreateEffect(EffectType::FlamethrowerExplore, SelfTiled, m_effData);
  fire.Execute();
}

}  // namespace board
