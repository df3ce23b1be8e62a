#pragma once
// What experiments and the remote configuration say about adverts: for whom there are any, and what a network
// has to bid for them.
#include <array>
#include <string>

#include "adverts/BidCorridor.h"
#include "config/posters/PosterBase.h"
#include "core/EventDispatcher.h"

namespace adverts {

namespace event {
// The strategy for this player is chosen: sent after every choice, also one that changed nothing.
inline constexpr core::Event<> OnPosterIAPLoadFinish{"OnPosterIAPLoadFinish"};
}  // namespace event

// From which levels on there are adverts for this player, and how many.
struct ADSwitchLevelData {
  int banner_switch_level = 0, reward_switch_level = 0;  // films to be watched for something
  int inter_switch_level = 0;                            // pages between two others
  int inter_interval = 0, inter_day_max = 0, inter_day_skip_times = 0;
  struct RewardScene {  // the player's day after which a film is offered there
    int extramoves_open_day = 0, addsteps_open_day = 0;
    FIELDS(extramoves_open_day, addsteps_open_day)
  } reward_scene;
  FIELDS(banner_switch_level, reward_switch_level, inter_switch_level, inter_interval, inter_day_max,
         inter_day_skip_times, reward_scene)
};

// How many films a day somebody who has paid may watch.
struct ADUserStrategyData {
  struct RewardADScene {
    int addsteps_ad_max = 0, extramoves_ad_max = 0, other_ad_max = 0;
    FIELDS(addsteps_ad_max, extramoves_ad_max, other_ad_max)
  } rewardad_scene;
  FIELDS(rewardad_scene)
};

class Poster_AdsIAP : public config::PosterOf<Poster_AdsIAP, config::PosterBaseForRemoteListener> {
 public:
  Poster_AdsIAP() : PosterOf("poster-8vbi1ha2s") {}
  int GetBannerSwitchLevel() const { return GotTopic() ? m_levels.banner_switch_level : kNever; }
  int GetRewardSwitchLevel() const { return GotTopic() ? m_levels.reward_switch_level : kNever; }
  int GetInterSwitchLevel() const;
  int GetInterInterval() const;
  int GetInterDayMax() const;
  int GetInterDaySkipTimes() const { return GotTopic() ? m_levels.inter_day_skip_times : 0; }
  int GetRewardSceneExtraMovesOpenDay() const {
    return GotTopic() ? m_levels.reward_scene.extramoves_open_day : 0;
  }
  int GetRewardSceneAddStepsOpenDay() const {
    return GotTopic() ? m_levels.reward_scene.addsteps_open_day : 0;
  }
  int GetRewardSceneAddStepsTimes() const { return GotTopic() ? m_films.rewardad_scene.addsteps_ad_max : 0; }
  int GetRewardSceneExtraMovesTimes() const {
    return GotTopic() ? m_films.rewardad_scene.extramoves_ad_max : 0;
  }
  int GetRewardSceneOtherAdTimes() const { return GotTopic() ? m_films.rewardad_scene.other_ad_max : 0; }

  // Chosen by the player's campaign, unless the predictor takes him for somebody who won't pay.
  void OnGetRemoteConfigCallback();
  void ActivatePredictAdsStrategy();  // by the predictor, once it does
  void RemoteValueGet() override { OnGetRemoteConfigCallback(); }
  void InitSuccessUseLocalValue() override { OnGetRemoteConfigCallback(); }

  // For trying the pages: from this level on, whatever the configuration says.
  static inline int TrialInterSwitchLevel = 0;

 private:
  static constexpr int kNever = 99999;
  bool Choose(std::string_view strategy, const engine::Json& levels);
  bool ChooseOf(const engine::Json& strategies);  // the one for this player, if it can be read
  ADSwitchLevelData m_levels;
  bool m_isChosen = false;  // since the start
  ADUserStrategyData m_films;
  engine::Json m_strategies;  // the last that could be read
};

// The units between whose bounds the networks bid, for films and for pages.
class Poster_AdsBidCorridor
    : public config::PosterOf<Poster_AdsBidCorridor, config::PosterBaseForRemoteListener> {
 public:
  Poster_AdsBidCorridor() : PosterOf("poster-8pel13sff") {}
  bool GetRewardSwitch() const;
  bool GetInterSwitch() const;
  int GetAdFailTimes() const { return GetIntValue("fail_times", 3); }
  int GetAdCountTimes() const { return GetIntValue("count_times", 3); }

  // Of each kind of adverts. The parts of what they earned from low to high, the limits by the level of the country.
  struct Lists {
    std::array<double, 2> ceiling{2, 8}, floor{0, 0};
    std::array<double, 4> maxWaterfall{5.5, 2.3, 1.8, 0.9}, minWaterfall{0.3, 0.1, 0.03, 0.02};
    CorridorBounds Bounds(size_t country) const {
      return {floor, ceiling, maxWaterfall.at(country), minWaterfall.at(country)};
    }
  };
  Lists Reward, Inter;
  void RefreshConfigValue();
  void RemoteValueGet() override { RefreshConfigValue(); }

 private:
  void Read(const std::string& kind, Lists& lists) const;
};

// After how many days the player is asked again what the networks may know of him.
class Poster_AdsCmp : public config::PosterOf<Poster_AdsCmp, config::PosterBaseForRemoteListener> {
 public:
  Poster_AdsCmp() : PosterOf("poster-8zqd0hblq") {}
  int GetReShowDay() const { return GetIntValue("cmp_reshow_day", 2); }
  int GetValidDay() const { return GetIntValue("cmp_valid_day", 380); }
  void RemoteValueGet() override;
};

// Whether one of the networks is told how much the player's adverts earn.
class Poster_AdsInMobiPPS
    : public config::PosterOf<Poster_AdsInMobiPPS, config::PosterBaseForRemoteListener> {
 public:
  Poster_AdsInMobiPPS() : PosterOf("poster-9pm7rodod", "mistrel_inmobi_user_value") {}
  bool GetInMobiPPSSwitch() const { return GetBoolValue("user_value_switch", false); }
  bool GetMidSdkSwitch() const { return GetBoolValue("mid_sdk_switch", false); }
  void RemoteValueGet() override;
};

// Where adverts are loaded in the newer way: at once, and again after a failure.
class Poster_AdsLoadNew : public config::PosterOf<Poster_AdsLoadNew, config::PosterBaseForRemoteListener> {
 public:
  Poster_AdsLoadNew() : PosterOf("poster-8yw326gcj") {}
  std::string GetCountryStr() const { return GetStringValue("country", "TR"); }
  bool GetTopicSwitch() const { return Switch(false); }
  static bool GetSwitch();
  void RemoteValueGet() override;
};

}  // namespace adverts
