#pragma once
// What is kept of the streak cup: how the player does from cup to cup, and the one that runs or ran last.
#include "activities/PosterBaseForTimeSyntaxActivity.h"
#include "activities/race/RaceEvent.h"
#include "activities/race/RacerFace.h"
#include "events/oneshot/bots/BotState.h"
#include "storage/StorageValue.h"

namespace events {

enum class RobotEngineKind { Legacy = 1, Bots = 2 };

struct OneShotPlayer {
  RacerFace Info;  // the player's own is empty
  int Score = 0;
  int WinCount = 0;  // his levels in a row
  FIELDS(Info, Score, WinCount)
};

// An opponent of the older kind. Seconds count from when the player joined.
struct OneShotRobot {
  std::string PlayerId;  // its number among them: "0"
  bool IsFollowRobot = false;
  int FollowRobotState = 0;
  int OneShot_Robot_Score_Max = 0;       // it follows the player no further
  float OneShot_Robot_Follow_Ratio = 0;  // its levels for each that the player wins
  int FinalScore = 0, FinalScoreTimeSec = 0;
  int StreakNum = 0, CurStreakNum = 0;  // it wins so many in a row, then loses one
  float FollowTime = 0;
  int CurrentLevel = 0;  // the first that it pretends to play
  int CurrentFollowLevel = 0;
  int FollowInterval = 0;  // seconds until its next level, while it catches up
  // While it keeps up: his levels, and its own.
  int PlayerFollowPassLevelNum = 0, OnlineFollowPassLevelNum = 0;
  FIELDS(PlayerId, IsFollowRobot, FollowRobotState, OneShot_Robot_Score_Max, OneShot_Robot_Follow_Ratio,
         FinalScore, FinalScoreTimeSec, StreakNum, CurStreakNum, FollowTime, CurrentLevel, CurrentFollowLevel,
         FollowInterval, PlayerFollowPassLevelNum, OnlineFollowPassLevelNum)
};

struct OneShotPersistentData : storage::Record {
  storage::StorageField<int> GearIndex{this, "GearIndex", 1};  // how strong the older opponents are: 0 to 3
  storage::StorageField<int> RoundsOutsideTopFive{this, "RoundsOutsideTopFive", 2};  // in a row
  storage::StorageField<int> OpenTimes{this, "OpenTimes", 3};  // cups that he has joined
  // Read by no feature any more; players have it.
  storage::StorageField<bool> FirstUnlockOpenFlag{this, "FirstUnlockOpenFlag", 4, true};  // it is new to him
  storage::StorageField<bool> NeedFirstForcePopRankFlag{this, "NeedFirstForcePopRankFlag", 5, true};
  storage::StorageField<int> EngineKind{this, "EngineKind", 6, int(RobotEngineKind::Legacy)};
};

struct OneShotTempData : storage::Record {
  storage::StorageField<int> Score{this, "Score", 1};          // on the way to the next gift
  storage::StorageField<int> LastScore{this, "LastScore", 2};  // that the page has shown last
  storage::StorageField<int> OneShot_Ratio{this, "OneShot_Ratio", 3};
  storage::StorageField<int> ProgressRewardLevelIndex{this, "ProgressRewardLevelIndex", 4};  // gifts given
  storage::StorageField<int> PassLevelNum{this, "PassLevelNum", 5};
  storage::StorageField<int> MaxStreakNum{this, "MaxStreakNum", 6};
  storage::StorageField<int> JoinTime{this, "JoinTime", 7};  // seconds after the event had opened
  storage::StorageField<int> RobotAMaxScore{this, "RobotAMaxScore", 8};
  storage::StorageField<bool> OneShot_Robot_Switch{this, "OneShot_Robot_Switch", 9};
  storage::StorageField<int> OneShot_Robot_Score_x{this, "OneShot_Robot_Score_x", 10};
  storage::StorageValue<std::vector<float>> OneShot_Robot_Follow_Ratio{this, "OneShot_Robot_Follow_Ratio",
                                                                       11};
  // Seconds, of the last ten won levels.
  storage::StorageValue<std::vector<int>> PassLevelTimes{this, "PassLevelTimes", 12};
  storage::StorageField<int> OfflineStartTime{this, "OfflineStartTime", 13};
  storage::StorageField<int> OneShot_Robot_Follow_K{this, "OneShot_Robot_Follow_K", 14};
  // Read by no feature any more; players have it.
  storage::StorageField<bool> ShowRedPointFlag{this, "ShowRedPointFlag", 15, true};
  storage::StorageField<bool> IsJoin{this, "IsJoin", 16};
  storage::StorageValue<std::vector<OneShotRobot>> RobotADatas{this, "RobotADatas", 17};
  storage::StorageValue<std::vector<OneShotRobot>> RobotBDatas{this, "RobotBDatas", 18};
  storage::StorageValue<std::vector<OneShotPlayer>> PlayerDatas{this, "PlayerDatas", 19};  // the player first
  storage::StorageValue<std::vector<std::string>> PlayerRank{this, "PlayerRank", 20};
  storage::StorageField<bool> IsDailyPopped{this, "IsDailyPopped", 21};
  storage::StorageValue<BotEngineSnapshot> BotDeltaState{this, "BotDeltaState", 24};
  storage::StorageField<int64_t> OpenedAt{this, "OpenedAt", 200};      // the event, by the player's clock
  storage::StorageField<int> TotalSeconds{this, "TotalSeconds", 201};  // of it
  storage::StorageField<int64_t> LevelStart{this, "LevelStart", 202};  // by that clock
  storage::StorageField<int> LevelsToday{this, "LevelsToday", 203};
};

struct OneShotData : storage::StorageModule<OneShotData> {
  static constexpr auto ModuleKey = "OneShotData";
  static constexpr auto Cloud = storage::UserDataType::oneshot;

  storage::StorageField<OneShotPersistentData> PersistentData{this, "PersistentData", 1};
  storage::StorageField<OneShotTempData> TempData{this, "TempData", 2};
  storage::StorageField<RaceResult> raceResult{this, "raceResult", 200};
  storage::StorageValue<rewards::RewardList> giftsAtEnd{this, "giftsAtEnd", 201};  // given with its prize
  storage::StorageField<bool> isFirstPopped{this, "isFirstPopped", 202};

  void TryUpgrade2Proto() override;  // earlier versions had a file of their own
};

// ---------------------------------------------------------------- remote settings

struct RobotParam {  // a pair of bounds for each gear
  int OneShot_Robot_Num = 0;
  std::vector<int> OneShot_Robot_Time, OneShot_Robot_Score, OneShot_Robot_Streak_Num;
  FIELDS(OneShot_Robot_Num, OneShot_Robot_Time, OneShot_Robot_Score, OneShot_Robot_Streak_Num)
};
struct PosterRobot {
  RobotParam OneShot_Robot_A, OneShot_Robot_B;  // a few strong ones, and the field
  FIELDS(OneShot_Robot_A, OneShot_Robot_B)
};
struct PosterRobotFollow {
  bool OneShot_Robot_Switch = true;
  int OneShot_Robot_Num = 2;
  std::vector<int> OneShot_Robot_Score_x{20, 50, 100, 200};
  std::vector<int> OneShot_Robot_Score_Max{150, 200, 200, 300, 400, 600, 600, 1100};
  std::vector<float> OneShot_Robot_Follow_Ratio{0.4f, 0.8f};
  std::vector<int> OneShot_Robot_Follow_K{30, 20, 15, 10};
  FIELDS(OneShot_Robot_Switch, OneShot_Robot_Num, OneShot_Robot_Score_x, OneShot_Robot_Score_Max,
         OneShot_Robot_Follow_Ratio, OneShot_Robot_Follow_K)
};
struct StreakAdjust {
  int win_adjust_per_streak = 5, lose_adjust_per_streak = -5, p_min = 60, p_max = 99;
  FIELDS(win_adjust_per_streak, lose_adjust_per_streak, p_min, p_max)
};
struct OneShotRobotTierConfig {
  bool enable_new_robot = false;
  std::vector<int> tier_difficulty;
  StreakAdjust streak_adjust;
  FIELDS(enable_new_robot, tier_difficulty, streak_adjust)
};

class Poster_OneShot : public config::PosterOf<Poster_OneShot, PosterBaseForTimeSyntaxActivity> {
 public:
  Poster_OneShot() : PosterOf(31, "poster-98sdpsxa7", "mistrel_oneshot") {}
  // RemoteTopics/oneshot.json: 3101 and 3102; and rivals of the same kind, below.
  std::string GetEventTimeIds() const {
    return GetStringValue("oneshot_event_time_id", "3101,3102,3103,3104");
  }
  int GetOneShotRatio() const { return GetIntValue("oneshot_ratio", 10); }
  PosterRobot GetOneShotRobot() const;
  PosterRobotFollow GetOneShotRobotFollow() const;
  bool EnableNewRobot() const {
    return GetJsonValue("oneshot_robot_tier", OneShotRobotTierConfig()).enable_new_robot;
  }
};

}  // namespace events
