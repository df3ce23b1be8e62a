#pragma once
// The rules of the gem quest, and what may be changed from outside.
#include "activities/PosterBaseForTimeSyntaxActivity.h"
#include "config/Table.h"

namespace events {

struct AbyssalGemQuestTableData {
  static constexpr bool CountedLists = true;
  int ID = 0;
  int RewardId = 0;    // a bundle of the reward table: those who are left share its first item
  int RobotCount = 0;  // the others
  int LevelRound = 0;  // levels to be won in a row
  int GameTime = 0;    // seconds for all of them
  int CdTime = 0;      // seconds from a lost try to the next one
  // Between how many percent of the players stay after each level but the last; the second list is for every
  // sixth try.
  std::vector<std::vector<float>> FirstRoundScaleList, SecondRoundScaleList;
  FIELDS(ID, RewardId, RobotCount, LevelRound, GameTime, CdTime, FirstRoundScaleList, SecondRoundScaleList)
};
using AbyssalGemQuestTable = config::Table<AbyssalGemQuestTableData>;

// Rules by which nobody could win, or that say nothing of a level. A line for each.
std::vector<std::string> FindGemQuestMistakes();

// How many will share the prize.
struct RewardStrategy {
  int coins_consume_max = 0;  // for those who have spent fewer coins in this try
  // How often it is one, two, three … players: until the first win, and after it.
  std::vector<int> reward_first_round_ratio, reward_second_round_ratio;
  FIELDS(coins_consume_max, reward_first_round_ratio, reward_second_round_ratio)
};
struct RewardStrategyConf {
  std::vector<RewardStrategy> reward_strategies;
  FIELDS(reward_strategies)
  static RewardStrategyConf Read(const std::string& text);  // the usual one for what can't be read
};

// Its settings come together with those of the brave rush.
class Poster_AbyssalGemQuest
    : public config::PosterOf<Poster_AbyssalGemQuest, PosterBaseForTimeSyntaxActivity> {
 public:
  Poster_AbyssalGemQuest() : PosterOf(23, "poster-a0rq5jbhy") {}
  int GetEventId() const { return GetIntValue("event_config_id", 1); }
  std::string GetEventTimeIds() const;
  std::string GetRewardStrategy() const { return GetStringValue("reward_strategy", ""); }
};

}  // namespace events

namespace config::GameTable {
inline events::AbyssalGemQuestTable AbyssalGemQuestTableAsset;
}
