#include "board/blockers/single/SodaWaterBlocker.h"

#include "board/blockers/core/BlockerMemory.h"
#include "board/cells/Tiled.h"
#include "board/map/LevelContext.h"
#include "board/view/BlockerMono.h"

namespace board {
namespace {

constexpr int kSoundSodaPops = 911477;

}  // namespace

// Each way has an id, with one stage and with two; the last of each kind points anywhere.
void SodaWaterBlocker::OnCreated(const config::LevelBlockData* saved) {
  const int way = (Id() - BlockerID::sodaWaterOne_Up) % 5;
  if (!saved) m_Dir = way < 4 ? kSides[way] : Direction(Level().RandomRange(1, 5));
  m_effData = {};
  ShowAnew();
}

void SodaWaterBlocker::Remember(BlockerMemory& memory) { memory("Direction", m_Dir); }

void SodaWaterBlocker::OnShown() {
  constexpr float kAngles[] = {0, 180, 0, 90, -90};
  ObstacleBlocker::OnShown();
  Mono()->GetNode().SetLocalAngle(kAngles[int(m_Dir)]);
}

Blocker* SodaWaterBlocker::DestroyStage(Tiled* tiled) {
  if (ParentId() < 1) {
    CheckDestroyLine();
    return RealDestroy(tiled);
  }
  Blocker* left = ObstacleBlocker::DestroyStage(tiled);
  SetMarkMatch(false);  // the same move may hit it again
  return left;
}

// The board waits for the shot, which outlives the bottle: the move must not end midway.
void SodaWaterBlocker::CheckDestroyLine() {
  if (!SelfTiled || !Level().IsTriggerImmediateEffect()) return;
  Level().Stage().PlayLimitSound(kSoundSodaPops);
  EffectController& cork = EffectControllerFactory::PopController(
      [hold = std::make_shared<FallingHold>(FallingHold::Take())] { hold->Release(); });
  cork.CreateEffect(EffectType::DirLine, SelfTiled, m_effData, {.direction = m_Dir});
  cork.Execute();
}

}  // namespace board
