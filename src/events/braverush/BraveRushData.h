#pragma once
// What is kept of the brave rush: the match that runs or ran last, its rivals, and how the player has played
// in it.
#include "activities/PosterBaseForTimeSyntaxActivity.h"
#include "activities/race/RaceEvent.h"
#include "storage/GoingAlong.h"

namespace events {

enum class BraveRushQuestState { None, WaitForStart, InProgress, WaitForRetry, WaitForClaim, Completed };

enum class RobotTier { Head, Mid, Tail };  // faster than the player, about as fast, slower

struct BraveRushRobotInfo : storage::Record {
  storage::StorageField<std::string> name{this, "name", 1};
  storage::StorageField<int> headIconId{this, "headIconId", 2};
  storage::StorageField<int> headFrameId{this, "headFrameId", 3};
  storage::StorageField<int> nameStyleId{this, "nameStyleId", 4};
  storage::StorageField<int> score{this, "score", 5};
  storage::StorageField<float> timeFactor{this, "timeFactor", 6};  // of the time that the player needs
  storage::StorageField<int> tier{this, "tier", 7};                // RobotTier
  storage::StorageField<bool> isEliminated{this, "isEliminated", 8};
  storage::StorageField<int> initialLevel{this, "initialLevel", 9};
  storage::StorageField<int> currentLevel{this, "currentLevel", 10};  // that it pretends to play
  storage::StorageField<int64_t> lastScoreTime{this, "lastScoreTime", 11};
  // Levels until it plays with the player's boosts.
  storage::StorageField<int> boostDelay{this, "boostDelay", 12};
  storage::StorageField<int> roundOfFall{this, "roundOfFall", 200};
};

struct BraveRushBoostSegment
    : storage::Record {  // levels that the player has won in a row with the same boost
  storage::StorageField<int> multiplier{this, "multiplier", 1};
  storage::StorageField<int> levelCount{this, "levelCount", 2};
};

// What the settings leave out is as it stands here.
struct BraveRushRobotConfig : storage::Record {
  storage::StorageField<int> tierHead{this, "tierHead", 1, 1};  // how many there are of each
  storage::StorageField<int> tierMid{this, "tierMid", 2, 3};
  storage::StorageField<int> tierTail{this, "tierTail", 3, 3};
  storage::StorageField<float> headMin{this, "headMin", 4, 0.85f};  // their time factors
  storage::StorageField<float> headMax{this, "headMax", 5, 0.9f};
  storage::StorageField<float> midMin{this, "midMin", 6, 0.95f};
  storage::StorageField<float> midMax{this, "midMax", 7, 1};
  storage::StorageField<float> tailMin{this, "tailMin", 8, 1.05f};
  storage::StorageField<float> tailMax{this, "tailMax", 9, 2};
  // Until the player's own is known.
  storage::StorageField<int> avgTDefaultSec{this, "avgTDefaultSec", 11, 120};
  storage::StorageField<float> offlineTimeMult{this, "offlineTimeMult", 12, 2};  // while the player is away
  storage::StorageField<int> buffDelayMin{this, "buffDelayMin", 16, 1};
  storage::StorageField<int> buffDelayMax{this, "buffDelayMax", 17, 3};
  storage::StorageField<int> scoreTail5{this, "scoreTail5", 18, 3};  // of a level whose number ends in 5
  storage::StorageField<int> scoreTail9{this, "scoreTail9", 19, 5};
  storage::StorageField<int> scoreOther{this, "scoreOther", 20, 1};

  // One that makes no sense counts as left out.
  template <class T>
  T Of(storage::StorageField<T> BraveRushRobotConfig::*setting) const {
    static const BraveRushRobotConfig usual;
    const T value = this->*setting;
    return value > 0 ? value : (usual.*setting).Get();
  }

  // --- read by no feature any more; players have them ---
  storage::StorageField<int> avgTWindow{this, "avgTWindow", 10, 50};
  storage::StorageField<bool> buffHeadSync{this, "buffHeadSync", 13, true};
  storage::StorageField<bool> buffMidSync{this, "buffMidSync", 14, true};
  storage::StorageField<bool> buffTailSync{this, "buffTailSync", 15};
  storage::StorageField<bool> logOnPlayerClear{this, "logOnPlayerClear", 21, true};
};

struct BraveRushData : storage::StorageModule<BraveRushData> {
  static constexpr auto ModuleKey = "BraveRushData";
  static constexpr auto Cloud = storage::GoingAlong(storage::UserDataType::brave_rush);

  storage::StorageField<int> eventLoop{this, "eventLoop", 1};
  storage::StorageField<int> personalEventLoop{this, "personalEventLoop", 2};  // how often it has opened
  storage::StorageField<int> questState{this, "questState", 3};                // BraveRushQuestState
  storage::StorageField<int64_t> finishTime{this, "finishTime", 4};            // of the round
  storage::StorageField<int> currentRound{this, "currentRound", 5};            // from 1
  storage::StorageField<int> playerScore{this, "playerScore", 6};
  // Read by no feature any more; players have it.
  storage::StorageField<int64_t> playerScoreTimestamp{this, "playerScoreTimestamp", 7};
  storage::StorageField<int> retryCount{this, "retryCount", 8};  // -1 before the first match
  // Read by no feature any more; players have it.
  storage::StorageField<bool> smallRewardClaimed{this, "smallRewardClaimed", 9};
  storage::StorageField<bool> isFirstPopped{this, "isFirstPopped", 10};
  storage::StorageField<bool> isDailyPopped{this, "isDailyPopped", 11};
  storage::StorageField<BraveRushRobotConfig> robotConfig{this, "robotConfig", 12};
  storage::StorageList<BraveRushRobotInfo> robotInfoList{this, "robotInfoList", 13};
  // Of the last won level.
  // Read by no feature any more; players have it.
  storage::StorageField<int> playerBoostMultiplier{this, "playerBoostMultiplier", 14};
  storage::StorageField<int64_t> matchStartTime{this, "matchStartTime", 15};
  storage::StorageField<int> totalPassedLevel{this, "totalPassedLevel", 16};  // in this round
  storage::StorageField<int> dailyPassedLevel{this, "dailyPassedLevel", 17};
  storage::StorageField<float> avgT{this, "avgT", 18};  // seconds that the player usually needs for a level
  storage::StorageList<float> playerLevelTimes{this, "playerLevelTimes", 19};  // in this match
  storage::StorageList<BraveRushBoostSegment> playerBoostSegments{this, "playerBoostSegments", 20};
  storage::StorageField<int64_t> lastOnlineTime{this, "lastOnlineTime", 21};
  storage::StorageField<RaceResult> raceResult{this, "raceResult", 200};
  storage::StorageField<bool> areRulesKnown{this, "areRulesKnown", 201};

  void ResetMatchData();
};

class Poster_BraveRush : public config::PosterOf<Poster_BraveRush, PosterBaseForTimeSyntaxActivity> {
 public:
  Poster_BraveRush() : PosterOf(66, "poster-a0rq5jbhy") {}
  std::string GetEventTimeIds() const { return GetStringValue("event_time_id_1", "6601,6603,6605"); }
  std::shared_ptr<BraveRushRobotConfig> GetRobotConfig() const;
};

}  // namespace events
