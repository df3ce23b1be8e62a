#pragma once
// What is kept of the weekly contest: how far the player and his nine rivals are, and how they will go on.
#include "activities/PosterBaseForTimeSyntaxActivity.h"
#include "config/Table.h"
#include "social/KeptLooks.h"
#include "storage/GoingAlong.h"
#include "storage/StorageModule.h"

namespace events {

using storage::Record;
using storage::StorageField;
using storage::StorageList;

struct WeeklyContestRankData : Record {
  StorageField<int> score{this, "score", 1};  // levels won in this round
  // Who came there earlier is before the other.
  StorageField<int64_t> lastUpdateTime{this, "lastUpdateTime", 2};
  StorageField<int> rank{this, "rank", 3};
  StorageField<int> lastRank{this, "lastRank", 4};  // that the player has seen
  void AddScore(int levels, int64_t at) { score += levels, lastUpdateTime = at; }
  void SetRank(int to, bool isSeen);  // the first one counts as seen
  void Reset();
};

struct WeeklyContestRankHistory : Record {
  StorageField<int> round{this, "round", 1};
  StorageField<int> rank{this, "rank", 2};
};
struct WeeklyContestSelfRankData : Record {
  StorageList<WeeklyContestRankHistory> rankHistory{this, "rankHistory", 1};
  StorageField<WeeklyContestRankData> rankData{this, "rankData", 2};
};

// Another player, as the server has told.
struct WeeklyContestPlayerRankData : Record {
  StorageField<std::string> id{this, "id", 1};
  StorageField<std::string> name{this, "name", 2};
  StorageField<bool> vip{this, "vip", 3};
  StorageField<int> headIconId{this, "headIconId", 4};
  StorageField<int> headFrameId{this, "headFrameId", 5};
  StorageField<int> nameStyleId{this, "nameStyleId", 6};
  StorageField<int> badgeId{this, "badgeId", 7};
  StorageField<int> level{this, "level", 8};
  StorageField<int> activeLevel{this, "activeLevel", 9};
  StorageField<WeeklyContestRankData> rankData{this, "rankData", 10};
  social::KeptAccounts socialProfile{this, "socialProfile", 11};
  auto Looks() { return std::tie(id, name, vip, headIconId, headFrameId, badgeId, nameStyleId); }
};

enum WeeklyContestRobotStageType { None, Play, WaitWithPlayer, KeepWithPlayer, Rest };

struct WeeklyContestRobotStageData : Record {
  StorageField<int> stageType{this, "stageType", 1};  // None: it plays no more
  StorageField<int64_t> stageStartTime{this, "stageStartTime", 2};
  StorageField<int> stageDurationTime{this, "stageDurationTime", 3};  // seconds
  StorageField<int> stageFinishLevel{this, "stageFinishLevel", 4};    // won in it, at an even pace
  StorageField<bool> stageSettled{this, "stageSettled", 5};
  bool IsPlaying() const { return stageType != None && stageType != Rest; }
  int64_t End() const { return stageStartTime + stageDurationTime; }
  int GetPassedLevel(int64_t now) const;
};

// A simulated rival: some stretches of play in the week, with pauses between them.
struct WeeklyContestRobotRankData : Record {
  StorageField<std::string> id{this, "id", 1};
  StorageField<int> rid{this, "rid", 2};  // its row of the table
  StorageField<std::string> name{this, "name", 3};
  StorageField<bool> vip{this, "vip", 4};
  StorageField<int> headIconId{this, "headIconId", 5};
  StorageField<int> headFrameId{this, "headFrameId", 6};
  StorageField<int> nameStyleId{this, "nameStyleId", 7};
  StorageField<int> badgeId{this, "badgeId", 8};
  StorageField<WeeklyContestRankData> rankData{this, "rankData", 9};
  StorageField<float> ability{this, "ability", 10};
  StorageField<int> stageCount{this, "stageCount", 11};
  StorageField<int> totalLevel{this, "totalLevel", 12};
  StorageField<int> stageFinishLevel{this, "stageFinishLevel", 13};  // of each stretch
  StorageField<int> playStageTime{this, "playStageTime", 14};        // minutes
  StorageField<int> restStageTime{this, "restStageTime", 15};        // minutes
  StorageField<WeeklyContestRobotStageData> runningStageData{this, "runningStageData", 16};
  StorageList<WeeklyContestRobotStageData> finishedStageData{this, "finishedStageData", 17};
  StorageField<int> maxLevel{this, "maxLevel", 18};  // never more in a week
  auto Looks() { return std::tie(id, name, vip, headIconId, headFrameId, badgeId, nameStyleId); }
};

struct WeeklyContestAnalysisData : Record {
  StorageField<int> totalJoinNum{this, "totalJoinNum", 1};
  StorageField<int> totalLevelNum{this, "totalLevelNum", 2};
  StorageField<int> durationLevelNum{this, "durationLevelNum", 3};          // won by the player in this round
  StorageField<int> lastDurationLevelNum{this, "lastDurationLevelNum", 4};  // and in the one before
  StorageField<int64_t> durationStartTime{this, "durationStartTime", 5};
  // Read by no feature any more; players have it.
  StorageField<int64_t> durationClickStartTime{this, "durationClickStartTime", 6};
  StorageField<int> durationRobotGroupId{this, "durationRobotGroupId", 7};
  StorageField<bool> lifeCollectedData{this, "lifeCollectedData", 8};
};
struct WeeklyContestNextRoundData : Record {
  StorageField<int> round{this, "round", 1};  // its week, by the timetable
  StorageField<int> level{this, "level", 2};  // won before it has begun
};

struct WeeklyContestData : storage::StorageModule<WeeklyContestData> {
  static constexpr auto ModuleKey = "WeeklyContestData";
  static constexpr auto Cloud = storage::GoingAlong(storage::UserDataType::weekly_contest);
  static constexpr int MIN_GEAR = 0, MAX_GEAR = 4;
  StorageField<int> round{this, "round", 1};  // 0: none
  StorageField<bool> serverLoopRequested{this, "serverLoopRequested", 2};
  StorageField<bool> serverPlayerRequested{this, "serverPlayerRequested", 3};  // the rivals are there
  storage::Lesson<bool> isNewGuideFinished{this, "isNewGuideFinished", 4};
  // He came too late for this one: it only counts.
  StorageField<bool> isDataCollecting{this, "isDataCollecting", 5};
  StorageField<bool> isListRefreshed{this, "isListRefreshed", 6};
  StorageField<bool> showRedTip{this, "showRedTip", 7};
  StorageField<bool> showGreenTip{this, "showGreenTip", 8};
  StorageField<bool> showHighLightTip{this, "showHighLightTip", 9};
  StorageField<int> gear{this, "gear", 10};  // how strong his rivals are
  StorageField<WeeklyContestSelfRankData> selfRankData{this, "selfRankData", 11};
  StorageList<WeeklyContestRobotRankData> robotsRankData{this, "robotsRankData", 12};
  StorageList<WeeklyContestPlayerRankData> playersRankData{this, "playersRankData", 13};
  StorageField<WeeklyContestAnalysisData> analysisData{this, "analysisData", 14};
  StorageField<WeeklyContestNextRoundData> nextRoundData{this, "nextRoundData", 15};
  StorageField<bool> isPrizeTaken{this, "isPrizeTaken", 200};  // of this round, which is about to close
  storage::Lesson<bool> isHintSeen{this, "isHintSeen", 201};   // at home, that leads to the list
  void Settle();  // the round is over: better places bring stronger rivals
};

// Five kinds of rivals, A to E, for each strength of the player's.
struct WeeklyContestRobotTableData {
  static constexpr char separator = '|';
  int id = 0;
  std::string type;
  int gear = 0;
  std::vector<float> a;       // their levels in the week, times the player's in the last one: from, to
  int v = 0;                  // minutes for a level
  std::vector<int> s;         // stretches of play: from, to
  std::vector<float> k1, k2;  // how much A to C wait for the player, and catch up
  int q1 = 0, q2 = 0;         // when they do: so many levels before, and behind him
  std::vector<float> a2;      // the most that they win, times max_levels
  int min_levels = 0, max_levels = 0;
  int group = 0;
  FIELDS(id, type, gear, a, v, s, k1, k2, q1, q2, a2, min_levels, max_levels, group)
  bool IsTopPlayer() const { return type < "D"; }  // they look at the player
};
class WeeklyContestRobotTable
    : public config::Table<WeeklyContestRobotTableData, &WeeklyContestRobotTableData::id> {
 public:
  using Table::Lookup;
  // Those of group 1 where it has none; null when there is no such row.
  const WeeklyContestRobotTableData* Lookup(std::string_view type, int gear, int group) const;
};

class Poster_WeeklyContest
    : public config::PosterOf<Poster_WeeklyContest, activities::PosterBaseForTimeSyntaxActivity> {
 public:
  Poster_WeeklyContest() : PosterOf(47, "poster-9qysrwoxt", "mistrel_weekly_contest") {}
  std::string GetEventTimeIds() const { return std::to_string(GetIntValue("event_time_id", 47)); }
  int GetRobotGroupId() const { return GetIntValue("robot_group_id", 1); }
};

}  // namespace events

namespace config::GameTable {
inline events::WeeklyContestRobotTable WeeklyContestRobotTableAsset;
}
