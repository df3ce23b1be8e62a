/*
 * Gives the chain base class what is special to this pillar: its records in the level data, and
 * the effect, clip, sounds and vibration of its steps and end.
 */
#include "board/blockers/multi/GemPillarBlocker.h"

#include "board/map/LevelContext.h"
#include "board/view/BlockerMono.h"
#include "config/level/LevelScriptableData.h"

namespace board {
namespace {

constexpr int kSoundPillarBreaks = 686, kSoundShatters = 687, kVibrateBreak = 137;

}  // namespace

const std::vector<config::SawmillAndRomanBlockData>& GemPillarBlocker::Records() const {
  return Level().CurrentLevelScriptableData->SawmillList;
}

std::string GemPillarBlocker::StepEffect() const {
  // The order follows the ids from baseredid on, so the colour's offset is the index. IsBaseBlock
  // is asked first, since another id would reach outside the table.
  constexpr const char* kEffects[] = {"GemPillarRedEffect", "GemPillarGreenEffect", "GemPillarBlueEffect",
                                      "GemPillarYellowEffect", "GemPillarPurpleEffect"};
  return IsBaseBlock(Color()) ? kEffects[Color() - BlockerID::baseredid] : "";
}

void GemPillarBlocker::OnStep(int stepsLeft) {
  // With one step left, or none, the end clip plays instead of the loop.
  if (Mono()) Mono()->Play(stepsLeft < 2 ? "ele_anim_GemPillar_end" : "ele_anim_GemPillar_loop", "Figure");
  Level().Stage().PlayLimitSound(kSoundPillarBreaks);
  Level().Stage().Vibrate(kVibrateBreak);
}

void GemPillarBlocker::OnFinished() { Level().Stage().PlayLimitSound(kSoundShatters); }

}  // namespace board
