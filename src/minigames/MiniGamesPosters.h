#pragma once
// What may be changed from outside about the small games: which levels come in which order, how often one is offered,
// and what it pays.
#include "config/posters/PosterBase.h"

namespace minigames {

// Which kinds are offered.
struct MinigameLevelIntevalData {
  int user_preference = 0;           // whoever came by the campaign "challenge" plays its kind
  int pull_pins = 0, challenge = 0;  // above 0: everybody does
  FIELDS(user_preference, pull_pins, challenge)
};

struct MinigameShowStrategyData {
  int first_show_after_level = 2;
  std::vector<int> level_interval{3, 4, 5, 5, 10, 20};  // levels won between two offers; the last one goes on
  // MinigameLevelIntevalData of the kinds that come once each, at first, and of those that then take turns.
  engine::Json game_type_interval_take_off, game_type_interval_cycle;
  FIELDS(first_show_after_level, level_interval, game_type_interval_take_off, game_type_interval_cycle)
};

struct GeneralPlayStrategyData {
  bool skippable = true;
  FIELDS(skippable)
};

struct MiniGameRewardData {
  int id = 0, count = 0;
  FIELDS(id, count)
};
struct RewardsStrategyData {
  std::vector<MiniGameRewardData> rewards;
  FIELDS(rewards)
};

struct PullPinsLvSequenceData {  // of either kind
  std::vector<int> lv_sequence;
  FIELDS(lv_sequence)
};

class Poster_MinigameStrategy : public config::PosterOf<Poster_MinigameStrategy> {
 public:
  Poster_MinigameStrategy() : PosterOf("poster-8ym28ctte") {}
  bool Switch() const { return GetBoolValue("minigame_switch", true); }
  MinigameShowStrategyData GetMinigameShowStrategy() const;
  GeneralPlayStrategyData GetGeneralPlayStrategy() const {
    return GetJsonValue("general_play_strategy", GeneralPlayStrategyData());
  }
  RewardsStrategyData GetRewardsStrategy() const {
    return GetJsonValue("rewards_strategy", RewardsStrategyData{{{.id = 11, .count = 20}}});
  }
};

class Poster_MinigameContentPullpins : public config::PosterOf<Poster_MinigameContentPullpins> {
 public:
  Poster_MinigameContentPullpins() : PosterOf("poster-8ym47rg2f") {}
  int LvConfig() const { return GetIntValue("pullpins_lv_config", 0); }
  PullPinsLvSequenceData GetLvSequence() const;
};

class Poster_MinigameContentChallenge : public config::PosterOf<Poster_MinigameContentChallenge> {
 public:
  Poster_MinigameContentChallenge() : PosterOf("poster-9065gy7mu") {}
  PullPinsLvSequenceData GetLvSequence() const;
};

}  // namespace minigames
