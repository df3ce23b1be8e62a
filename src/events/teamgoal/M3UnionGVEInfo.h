#pragma once
// What is known of the team's goal: its marks, what the team has, and which chests the player may open.
#include "activities/PosterBaseForTimeSyntaxActivity.h"
#include "activities/teamevents/TeamEvent.h"
#include "activities/teamevents/TeamScorer.h"
#include "config/Table.h"

namespace events {

enum class GoalStatus { Locked, Unclaimed, Claimed, Loss };  // lost: the player has done nothing for it

struct M3UnionGVEConfig {
  int config_id = 0;
  int clan_stage = 1;  // of the team: higher ones have further marks, and better chests
  std::vector<int> clan_goal;
  FIELDS(config_id, clan_stage, clan_goal)
};

struct M3UnionGVEGoalInfo {
  int goal = 0;  // from 1 on
  std::string status;
  FIELDS(goal, status)
  GoalStatus Status() const;
};

struct M3UnionGVEProgress {
  bool is_last = false;  // the round is over
  int clan_score = 0, clan_level = 0;
  std::vector<M3UnionGVEGoalInfo> goal_info;
  std::vector<TeamScorer> clan_users_score;  // the best first
  std::string boost_tag;
  bool is_boost = false;
  std::vector<int> boost_list;
  FIELDS(is_last, clan_score, clan_level, goal_info, clan_users_score, boost_tag, is_boost, boost_list)

  void Read(const engine::Json& data);  // goals that it doesn't list stay as they were
  void SetStatus(int goal, const std::string& status);
};

// A chest that the player has asked for. It is paid once the server calls it claimed, however often that is said. What
// was paid goes to his other phones with the coins: that the server calls it claimed says nothing of that.
struct GoalClaim {
  int round = 0, goal = 0;
  int reward = 0;  // a bundle
  bool isPaid = false;
  FIELDS(round, goal, reward, isPaid)
};

struct M3UnionGVEInfo : TeamEventData<M3UnionGVEInfo> {
  static constexpr auto ModuleKey = "M3UnionGVEInfo";
  static constexpr auto Cloud = storage::UserDataType::gve_round;
  storage::StorageData<M3UnionGVEConfig> gveConfig{this, "gveConfig", 201};
  storage::StorageData<M3UnionGVEProgress> gveProgress{this, "gveProgress"};
  storage::StorageData<std::vector<GoalClaim>> claims{this, "claims", 202};
  // What the page has shown last: it goes on from there.
  storage::StorageField<int> seenScore{this, "seenScore", 203};
  storage::StorageField<int> seenPlace{this, "seenPlace", 204};
  storage::StorageField<bool> isInvited{this, "isInvited", 205};  // without a team, to find one
};

// The chests of each stage.
struct TeamGVERewardTableData {
  int Rank = 0;
  std::vector<int> Rewards;  // bundles, by goals
  FIELDS(Rank, Rewards)
};
using TeamGVERewardTable = config::Table<TeamGVERewardTableData, &TeamGVERewardTableData::Rank>;

class Poster_TeamGve : public config::PosterOf<Poster_TeamGve, PosterBaseForTimeSyntaxActivity> {
 public:
  Poster_TeamGve() : PosterOf(19, "poster-8o6rny327", "mistrel_teamtreasure") {}
};

}  // namespace events

namespace config::GameTable {
inline events::TeamGVERewardTable TeamGVERewardTableAsset;
}
