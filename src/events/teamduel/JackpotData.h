#pragma once
// What is kept of the duel: the player's coins, both teams, and how far the gifts on the way were opened.
#include <algorithm>

#include "activities/PosterBaseForTimeSyntaxActivity.h"
#include "activities/teamevents/TeamEvent.h"
#include "activities/teamevents/TeamScorer.h"
#include "config/Table.h"

namespace events {

struct JackpotEnemyTeamInfo {
  std::string clan_id, clan_name, icon;
  int score = 0;
  FIELDS(clan_id, clan_name, icon, score)
};

struct JackpotRankDetail {
  std::string match_id;
  std::string clan_tier;  // a pot: "A" to "E"
  int clan_score = 0;
  int64_t clan_update_time = 0, opponent_clan_update_time = 0;  // when they scored last; 0: never
  JackpotEnemyTeamInfo opponent_clan_info;                // without an id: nobody plays against the team
  std::vector<TeamScorer> clan_rank, opponent_clan_rank;  // the best first
  FIELDS(match_id, clan_tier, clan_score, clan_update_time, opponent_clan_update_time, opponent_clan_info,
         clan_rank, opponent_clan_rank)
};

struct JackpotFrenzyTime {
  int multiplier = 1;
  int64_t expireTimestamp = 0;  // seconds since 1970
  FIELDS(multiplier, expireTimestamp)
};

// What the page shows moves from here to there.
struct JackpotStanding {
  int score = 0;       // the player's
  int pot = 0;         // coins of both teams
  int poolStage = 1;   // 1 to 5: the pot's size
  int sceneStage = 0;  // -2 to 2: who leads
  int progress = 0;    // on the way of gifts
  int place = 0;       // of the player, in his team
  FIELDS(score, pot, poolStage, sceneStage, progress, place)
};

struct JackpotData : TeamEventData<JackpotData> {
  static constexpr auto ModuleKey = "JackpotData";
  static constexpr auto Cloud = storage::UserDataType::jackpot;
  storage::StorageField<int> joinedCount{this, "joinedCount", 0};  // rounds
  storage::StorageField<int> groupId{this, "groupId", 0, 1};       // a JackpotType, for this round
  storage::StorageField<int> tier{this, "tier", 0};                // of the team's gifts, from round to round
  storage::StorageField<int> baseScore{this, "baseScore", 0};      // coins of a level, for this round
  storage::StorageField<int> score{this, "score", 0};
  storage::StorageField<int> level{this, "level", 0};                // that were won in this round
  storage::StorageField<int> openedSteps{this, "openedSteps", 202};  // in another team they stay open
  storage::StorageField<std::string> openedIn{this, "openedIn", 0};  // the match whose steps those are
  storage::StorageField<bool> autoPoped{this, "autoPoped", false};
  storage::StorageData<JackpotRankDetail> rankDetail{this, "rankDetail"};
  storage::StorageData<JackpotFrenzyTime> frenzyTime{this, "frenzyTime"};
  storage::StorageData<JackpotStanding> displayed{this, "displayed", 201};
};

enum class JackpotType { Personal = 1, Union = 2 };

// The gifts on the way, each so many coins after the one before it.
struct JackpotRewardTableData {
  int id = 0, groupId = 0;
  int tier = 0;  // 1 to 5 for teams, 0 for a player
  int targetScore = 0, rewardId = 0;
  int boxLevel = 0;  // how grand its box is; 0: the gift itself is shown
  FIELDS(id, groupId, tier, targetScore, rewardId, boxLevel)
};
using JackpotRewardTable = config::Table<JackpotRewardTableData, &JackpotRewardTableData::id>;

// From how many coins on the pot is how large.
struct JackpotPoolStageTableData {
  int id = 0;
  std::string tier;
  int stage1 = 0;  // nobody reads it
  int stage2 = 0, stage3 = 0, stage4 = 0, stage5 = 0;
  FIELDS(id, tier, stage1, stage2, stage3, stage4, stage5)
  int GetStageByScore(int totalScore) const {
    const int later[] = {stage2, stage3, stage4, stage5};
    return 1 + int(std::ranges::count_if(later, [&](int least) { return totalScore >= least; }));
  }
};
using JackpotPoolStageTable = config::Table<JackpotPoolStageTableData, &JackpotPoolStageTableData::id>;

class Poster_Jackpot : public config::PosterOf<Poster_Jackpot, PosterBaseForTimeSyntaxActivity> {
 public:
  Poster_Jackpot() : PosterOf(59, "poster-9zkx166vf", "mistrel_JackpotBrawl") {}
  // RemoteTopics.json: 5901 and 5902.
  std::string GetEventTimeIds() const { return GetStringValue("event_time_id", "59"); }
  int GetGroupId() const { return GetIntValue("group_id", 1); }
  int GetBaseScore() const { return GetIntValue("jackpot_rate", 15); }
};

}  // namespace events

namespace config::GameTable {
inline events::JackpotRewardTable JackpotRewardTableAsset;
inline events::JackpotPoolStageTable JackpotPoolStageTableAsset;
}  // namespace config::GameTable
