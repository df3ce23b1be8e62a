/*
 * Gives the chain logic of the base class the sawmill records and the look and sound of each cut.
 * The ice kind shares all of this except its step effect and its direction.
 */
#include "board/blockers/multi/SawmillBlocker.h"

#include "board/map/LevelContext.h"
#include "board/view/BlockerMono.h"
#include "config/level/LevelScriptableData.h"

namespace board {
namespace {

constexpr int kSoundSawsOn = 313, kSoundSaws = 314, kSoundSawmillFallsApart = 315, kVibrateSaw = 122;

}  // namespace

const std::vector<config::SawmillAndRomanBlockData>& SawmillBlocker::Records() const {
  return Level().CurrentLevelScriptableData->SawmillList;
}

void SawmillBlocker::OnStep(int stepsLeft) {
  // One step or none left counts as the last cut, with its own animation and sound.
  const bool isLast = stepsLeft < 2;
  if (Mono()) Mono()->Play(isLast ? "ele_anim_sawmill_end" : "ele_anim_sawmill_loop", "Figure");
  Level().Stage().PlayLimitSound(isLast ? kSoundSaws : kSoundSawsOn);
  Level().Stage().Vibrate(kVibrateSaw);
}

void SawmillBlocker::OnFinished() { Level().Stage().PlayOneShot(kSoundSawmillFallsApart); }

// The recorded direction is reduced to right or down before the chain uses it.
Direction SawIceBlocker::WayOf(const config::SawmillAndRomanBlockData& record) const {
  return RightOrDown(Direction(record.Direction));
}

}  // namespace board
