#pragma once
// What is kept of the propeller chase: how far the player is, the racers of the race that runs or ran last, and
// the settings under which the event opened.
#include "activities/PosterBaseForTimeSyntaxActivity.h"
#include "activities/race/RaceEvent.h"
#include "activities/race/RacePace.h"
#include "social/KeptLooks.h"
#include "storage/GoingAlong.h"

namespace events {

enum class PropellerChaseQuestState { None, WaitForStart, InProgress, WaitForClaim, Completed };

struct PropellerChaseSelfData : RaceSelfData {
  storage::StorageField<int> CurLevelScore{this, "CurLevelScore", 1};  // propellers made in the level in play
  void Clear() { CurLevelScore = 0, RaceSelfData::Clear(); }
};

struct PropellerChasePlayerInfo : storage::Record {
  storage::StorageField<std::string> Name{this, "Name", 1};
  storage::StorageField<std::string> UserId{this, "UserId", 2};
  storage::StorageField<bool> IsSeasonVip{this, "IsSeasonVip", 3};
  storage::StorageField<int> HeadIconId{this, "HeadIconId", 4};
  storage::StorageField<int> HeadFrameId{this, "HeadFrameId", 5};
  storage::StorageField<int> BadgeId{this, "BadgeId", 6};
  storage::StorageField<int> NameStyleId{this, "NameStyleId", 7};
  auto Looks() { return std::tie(UserId, Name, IsSeasonVip, HeadIconId, HeadFrameId, BadgeId, NameStyleId); }
};

struct PropellerChaseRobotInfo : storage::Record {
  storage::StorageField<int> CurLevel{this, "CurLevel", 1};  // that it pretends to play
  storage::StorageField<int64_t> LastUpdateTime{this, "LastUpdateTime", 2};
  storage::StorageField<int64_t> NextStageTime{this, "NextStageTime", 3};  // when it gains next, and how much
  storage::StorageField<int64_t> CurStageTime{this, "CurStageTime", 4};    // when it has gained last
  storage::StorageField<int> NextStageScore{this, "NextStageScore", 5};
  // Of the player's average; 0: drawn anew.
  storage::StorageField<float> randomPercent{this, "randomPercent", 6};
  // A slow one climbs steadily to its target instead.
  storage::StorageField<bool> isSlowRobot{this, "isSlowRobot", 7};
  storage::StorageField<int> slowRobotTargetScore{this, "slowRobotTargetScore", 8};
  storage::StorageField<int> slowRobotTargetTime{this, "slowRobotTargetTime", 9};  // seconds from the start
};

struct PropellerChaseInfo : storage::Record {
  storage::StorageField<PropellerChasePlayerInfo> playerInfo{this, "playerInfo", 1};
  storage::StorageField<PropellerChaseRobotInfo> robotInfo{this, "robotInfo", 2};
  storage::StorageField<int> Score{this, "Score", 3};
};

struct PropellerChaseRobotConfig : storage::Record {  // pairs, the lower number first
  storage::StorageList<int> robot_score_range{this, "robot_score_range", 1};
  storage::StorageList<int> robot_speed{this, "robot_speed", 2};  // seconds
  storage::StorageList<float> robot_score_ratio{this, "robot_score_ratio", 3};
};
struct PropelllerChaseDifficultyConfig : storage::Record {
  storage::StorageField<int> config_id{this, "config_id", 1};
  storage::StorageDictionary<std::string, PropellerChaseRobotConfig> difficulty_levels{
      this, "difficulty_levels", 2};
};

struct PropellerChaseData : storage::StorageModule<PropellerChaseData> {
  static constexpr auto ModuleKey = "PropellerChaseData";
  static constexpr auto Cloud = storage::GoingAlong(storage::UserDataType::propeller_chase);

  storage::StorageField<int> eventLoop{this, "eventLoop", 1};
  storage::StorageField<int> personalEventLoop{this, "personalEventLoop", 2};  // how often it has opened
  storage::StorageField<int> questState{this, "questState", 3};                // PropellerChaseQuestState
  storage::StorageField<int64_t> finishTime{this, "finishTime", 4};            // of the race
  storage::StorageField<int> curStageId{this, "curStageId", 5};    // from 1; 4 once all three are won
  storage::StorageField<int> lastStageId{this, "lastStageId", 6};  // of the race before
  storage::StorageField<int> retryCount{this, "retryCount", 7};
  storage::StorageField<int> totalPassedLevel{this, "totalPassedLevel", 8};  // since the race began
  storage::StorageField<PropellerChaseSelfData> selfData{this, "selfData", 9};
  storage::StorageField<bool> isFristPopped{this, "isFristPopped", 10};
  storage::StorageField<bool> isDailyPopped{this, "isDailyPopped", 11};
  storage::StorageField<int> dailyPassedLevel{this, "dailyPassedLevel", 12};
  storage::StorageField<int> activityLevel{this, "activityLevel", 13};  // rivals get stronger with it: 0 to 3
  // Read by no feature any more; players have it.
  storage::StorageField<int> rechallengeVal{this, "rechallengeVal", 14};
  storage::StorageField<PropelllerChaseDifficultyConfig> difficultyConf{this, "difficultyConf", 15};
  // The player first.
  storage::StorageList<PropellerChaseInfo> propellerChaseInfoLst{this, "propellerChaseInfoLst", 16};
  storage::StorageList<int> rewardLst{this, "rewardLst", 17};  // of the stages
  storage::StorageField<RaceResult> raceResult{this, "raceResult", 200};

  void TakeSettings();  // they hold until it opens anew
};

class Poster_PropellerChase
    : public config::PosterOf<Poster_PropellerChase, PosterBaseForTimeSyntaxActivity> {
 public:
  Poster_PropellerChase() : PosterOf(41, "poster-9no06vfft", "mistrel_propeller_chase") {}
  std::string GetEventTimeIds() const { return GetStringValue("event_time_id", "4105,4106,4107"); }
  int GetRechallenge() const { return GetIntValue("rechallenge_config", 0); }
  std::string GetFinalReward() const { return GetStringValue("reward_ids", "1313,1314,1315"); }
  std::shared_ptr<PropelllerChaseDifficultyConfig> GetRechallengeDifficultyConfig() const;
};

}  // namespace events
