/*
 * Gives a chain blocker its dog: idle clips run until a hit, the bite loops while cells go, and
 * the idle clips return at rest. The sawmill dog inherits those clips and differs in the level
 * list it is read from and in how a record's direction is taken.
 */
#include "board/blockers/multi/BreadDogBlocker.h"

#include "board/map/LevelContext.h"
#include "board/view/BlockerMono.h"
#include "config/level/LevelScriptableData.h"

namespace board {
namespace {

constexpr int kSoundBite = 911475;

}  // namespace

const std::vector<config::SawmillAndRomanBlockData>& BreadDogBlocker::Records() const {
  return Level().CurrentLevelScriptableData->BreadDogList;
}

void BreadDogBlocker::OnShown() {
  ChainBlocker::OnShown();
  m_idle.Start({"dog_idle", "dog_idle2"});
}

void BreadDogBlocker::OnStep(int /*stepsLeft*/) {
  // Stopped before the bite begins, and started again in OnRest.
  m_idle.Stop();
  PlayCommonAnimation("bite_start");
  if (Mono()) Mono()->PlayQueued("bite_idle");
  Level().Stage().PlayLimitSound(kSoundBite);
}

void BreadDogBlocker::OnRest() {
  PlayCommonAnimation("bite_end");
  m_idle.Start({"dog_idle", "dog_idle2"});
}

const std::vector<config::SawmillAndRomanBlockData>& SawmillDogBlocker::Records() const {
  return Level().CurrentLevelScriptableData->SawmillList;
}

Direction SawmillDogBlocker::WayOf(const config::SawmillAndRomanBlockData& record) const {
  return RightOrDown(Direction(record.Direction));
}

}  // namespace board
