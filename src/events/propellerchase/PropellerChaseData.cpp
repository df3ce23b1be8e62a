/*
 * Reads the chase's settings from its poster and copies them into the stored data, from which the
 * race then takes its prizes and difficulty.
 */
#include "events/propellerchase/PropellerChaseData.h"

#include "db/ActivityDB.h"

namespace events {

std::shared_ptr<PropelllerChaseDifficultyConfig> Poster_PropellerChase::GetRechallengeDifficultyConfig()
    const {
  return GetRecord<PropelllerChaseDifficultyConfig>("difficulty_config");
}

void PropellerChaseData::TakeSettings() {
  const Poster_PropellerChase& settings = Poster_PropellerChase::Instance();
  rechallengeVal = settings.GetRechallenge();
  difficultyConf = settings.GetRechallengeDifficultyConfig();
  const std::vector<int> prizes = db::ActivityDB::SplitIds(settings.GetFinalReward(), ',');
  // Without any prize in the settings the ones stored before are kept.
  if (prizes.empty()) return;
  rewardLst.Clear();
  for (int prize : prizes) rewardLst.Add(prize);
}

}  // namespace events
