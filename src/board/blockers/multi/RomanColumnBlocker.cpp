/*
 * Feeds the chain logic of the base class with the level's column records and adds sound and
 * vibration to each step; a step with one or none left has its own sound.
 */
#include "board/blockers/multi/RomanColumnBlocker.h"

#include "board/map/LevelContext.h"
#include "config/level/LevelScriptableData.h"

namespace board {
namespace {

constexpr int kSoundSinksOn = 316, kSoundSinks = 317, kVibrateSink = 129;

}  // namespace

const std::vector<config::SawmillAndRomanBlockData>& RomanColumnBlocker::Records() const {
  return Level().CurrentLevelScriptableData->RomanColumnList;
}

void RomanColumnBlocker::OnStep(int stepsLeft) {
  Level().Stage().PlayLimitSound(stepsLeft > 1 ? kSoundSinksOn : kSoundSinks);
  Level().Stage().Vibrate(kVibrateSink);
}

}  // namespace board
