#include "events/propellerchase/PropellerChaseData.h"

#include "db/ActivityDB.h"
#include "social/SocialPlayer.h"

namespace events {

int PropellerChasePlayerInfo::GetNameStyleId() const {
  constexpr int kUsual = 30008;
  return social::SocialPlayer{.is_season_vip = IsSeasonVip, .name_style_id = NameStyleId}.GetNameStyleId(
      kUsual);
}

std::shared_ptr<PropelllerChaseDifficultyConfig> Poster_PropellerChase::GetRechallengeDifficultyConfig()
    const {
  const engine::Json settings = GetJsonValue("difficulty_config", engine::Json());
  auto config = std::make_shared<PropelllerChaseDifficultyConfig>();
  if (settings.IsObject()) config->FromJson(settings);
  return config;
}

void PropellerChaseData::TakeSettings() {
  const Poster_PropellerChase& settings = Poster_PropellerChase::Instance();
  rechallengeVal = settings.GetRechallenge();
  difficultyConf = settings.GetRechallengeDifficultyConfig();
  const std::vector<int> prizes = db::ActivityDB::SplitIds(settings.GetFinalReward(), ',');
  if (prizes.empty()) return;
  rewardLst.Clear();
  for (int prize : prizes) rewardLst.Add(prize);
}

}  // namespace events
