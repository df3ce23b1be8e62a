#pragma once
// What is kept of the contest: the player's points, the teams of the group, and the members of his own.
#include "activities/PosterBaseForTimeSyntaxActivity.h"
#include "activities/teamevents/TeamEvent.h"
#include "activities/teamevents/TeamScorer.h"
#include "config/Table.h"
#include "events/teamcontest/GvgSteps.h"

namespace events {

struct GVGNewGroupRankClanInfo {
  std::string clan_id, clan_name, icon;
  int score = 0;          // footballs
  std::string clan_type;  // "true" with players; "fake", "robot"
  FIELDS(clan_id, clan_name, icon, score, clan_type)
};

struct GVGNewRanks {
  std::string group_name;
  int clan_rank = 0;                                 // of the player's team; 0: not known yet
  int clan_level = 0;                                // levels that it has won
  std::vector<GVGNewGroupRankClanInfo> group_clans;  // the best first
  std::vector<TeamScorer> user_list;                 // of his team, the best first
  FIELDS(group_name, clan_rank, clan_level, group_clans, user_list)
};

struct TeamGvgNewData : TeamEventData<TeamGvgNewData> {
  static constexpr auto ModuleKey = "TeamGvgNewData";
  static constexpr auto Cloud = storage::UserDataType::new_team_gvg;
  storage::StorageData<GVGNewRanks> ranks{this, "ranks"};
  storage::StorageData<std::vector<TeamGvgNewConfigItem>> ConfigList{this, "ConfigList",
                                                                     201};  // of this round
  storage::StorageField<int> GroupID{this, "GroupID", 202};                 // of these steps, for reports
  storage::StorageField<int> score{this, "score", 0};                       // the player's points
  storage::StorageField<int> level{this, "level", 203};                     // that he has won in this round
  storage::StorageField<int> self_round_number{this, "self_round_number", 0};

  // What the page has shown last. Boxes up to there are paid.
  storage::StorageField<int> last_score{this, "last_score", 0};
  storage::StorageField<std::string> last_group{this, "last_group", 0};    // ... in this group of teams
  storage::StorageField<int> last_rank{this, "last_rank", 0};              // the player's, in his team
  storage::StorageField<int> last_clan_rank{this, "last_clan_rank", 204};  // and the team's
  storage::StorageField<bool> UnlockAlert{this, "UnlockAlert", 0};         // it was introduced, ever
  storage::StorageField<bool> isIntroduced{this, "isIntroduced", 205};     // ... in this round, for this team
  storage::StorageField<bool> isInvited{this, "isInvited", 206};           // ... without a team
  storage::StorageField<bool> rules_guide_completed{this, "rules_guide_completed", 0};
};

// What places in the group bring: those of type 1, the best first.
struct TeamGVGRewardTableData {
  int ID = 0, RewardType = 0, RewardId = 0;
  FIELDS(ID, RewardType, RewardId)
};
using TeamGVGRewardTable = config::Table<TeamGVGRewardTableData>;

class Poster_TeamGVG : public config::PosterOf<Poster_TeamGVG, PosterBaseForTimeSyntaxActivity> {
 public:
  Poster_TeamGVG() : PosterOf(35, "poster-8oi2251x8", "mistrel_teambattle") {}
  std::string GetEventTimeIds() const { return std::to_string(GetIntValue("event_time_id", 35)); }
  struct Follow {
    int config_id = 1;
    std::vector<int> Score{10, 20, 30, 50, 60, 80, 110, 150, 10};
    std::vector<int> FootBallNum{10, 20, 40, 100, 60, 80, 100, 250, 100};
    FIELDS(config_id, Score, FootBallNum)
  };
  Follow GetConfigFollow() const { return GetJsonValue("difficulty_config", Follow()); }
  std::vector<int> GetRewardConfig() const;  // by steps
  static std::vector<int> UsualRewards() { return {1146, 1147, 1148, -1, 1284, 1285, 1286, -1, -1}; }
};

}  // namespace events

namespace config::GameTable {
inline events::TeamGVGRewardTable TeamGVGRewardTableAsset;
}
