#pragma once
// What is kept of the champions clash: the player's run with its eight players, what is known of how well the
// player plays, and the settings under which the run began.
#include "events/championsclash/ChampionsClashSettings.h"
#include "social/KeptLooks.h"
#include "storage/GoingAlong.h"

namespace events {

// What a simulated player is doing, so that it goes on there after a new start.
enum class ChampionsClashRobotStageType { None, PlayLevel, LevelTransition, StuckWait, Completed };

struct ChampionsClashRobotExecuteData : storage::Record {
  storage::StorageField<int> stageType{this, "stageType", 1};
  storage::StorageField<int64_t> stageStartTime{this, "stageStartTime", 2};
  storage::StorageField<float> stageDuration{this, "stageDuration", 3};
  // --- while it plays a level ---
  storage::StorageField<int> levelAttrId{this, "levelAttrId", 4};
  storage::StorageField<int> totalSteps{this, "totalSteps", 5};
  storage::StorageField<int> completedSteps{this, "completedSteps", 6};
  storage::StorageField<int64_t> nextStepTime{this, "nextStepTime", 7};
  // The next two are read by no feature any more; players have them.
  storage::StorageField<int> levelScore{this, "levelScore", 8};
  storage::StorageField<int> settledScore{this, "settledScore", 9};  // the part that counts already
  storage::StorageField<int64_t> lastExecuteTime{this, "lastExecuteTime", 10};

  ChampionsClashRobotStageType Stage() const { return ChampionsClashRobotStageType(stageType.Get()); }
  void Enter(ChampionsClashRobotStageType stage, int64_t now, float duration = 0);  // all else begins anew
};

struct ChampionsClashRobotData : storage::Record {
  storage::StorageField<std::string> id{this, "id", 1};
  storage::StorageField<std::string> name{this, "name", 2};
  storage::StorageField<bool> vip{this, "vip", 3};
  storage::StorageField<int> headIconId{this, "headIconId", 4};
  storage::StorageField<int> headFrameId{this, "headFrameId", 5};
  storage::StorageField<int> nameStyleId{this, "nameStyleId", 6};
  storage::StorageField<int> badgeId{this, "badgeId", 7};
  storage::StorageField<ChampionsClashRobotExecuteData> executeData{this, "executeData", 8};
  auto Looks() { return std::tie(id, name, vip, headIconId, headFrameId, badgeId, nameStyleId); }
};

enum class ChampionsClashStageState { None, Playing, Win, Lose };

// One player, real or simulated, in one stage.
struct ChampionsClashChampionStageData : storage::Record {
  storage::StorageField<std::string> pkId{this, "pkId", 1};  // against whom
  storage::StorageField<int> state{this, "state", 2};        // ChampionsClashStageState
  storage::StorageField<int> stage{this, "stage", 3};        // from 1
  storage::StorageField<int> score{this, "score", 4};
  storage::StorageField<int> position{this, "position", 5};  // in the bracket: 1 to 8, 9 to 12, 13 and 14
  storage::StorageField<int> startLevel{this, "startLevel", 6};
  storage::StorageField<int> completedLevel{this, "completedLevel", 7};  // levels won since, and to be won
  storage::StorageField<int> targetLevel{this, "targetLevel", 8};
  storage::StorageField<bool> expectWin{this, "expectWin", 9};
};

struct ChampionsClashChampionData : storage::Record {
  storage::StorageField<std::string> ownerId{this, "ownerId", 1};
  storage::StorageField<bool> isStall{this, "isStall", 2};  // nothing counts for now
  storage::StorageField<int64_t> lastStallTime{this, "lastStallTime", 3};
  storage::StorageField<int64_t> lastUpdateTime{this, "lastUpdateTime", 4};  // of its last gain
  storage::StorageList<ChampionsClashChampionStageData> stages{this, "stages", 5};
};

// How the player plays, by which the opponents are chosen.
struct ChampionsClashAnalysisData : storage::Record {
  static constexpr int MaxHistory = 50, MaxLevelTime = 300;

  storage::StorageField<int> tier{this, "tier", 1};
  storage::StorageField<float> winRate{this, "winRate", 2};      // makes opponents stronger after a won run
  storage::StorageField<int> lastResult{this, "lastResult", 3};  // 1 won, -1 lost
  storage::StorageField<int> dailyPopCount{this, "dailyPopCount", 4};
  storage::StorageList<int> durationLevelScores{this, "durationLevelScores", 5};
  storage::StorageField<bool> winRateUpdated{this, "winRateUpdated", 6};
  storage::StorageField<int> timeTier{this, "timeTier", 7};
  storage::StorageList<int> durationLevelTimes{this, "durationLevelTimes", 8};
  storage::StorageField<int> durationJoinedTimes{this, "durationJoinedTimes", 9};
  storage::StorageField<int> durationStageCompletedLevels{this, "durationStageCompletedLevels", 10};

  void AddLevel(int score, int seconds);
  float GetDurationLevelScoreAverage() const;
  int GetDurationLevelTimeAverage() const;
};

struct ChampionsClashData : storage::StorageModule<ChampionsClashData> {
  static constexpr auto ModuleKey = "ChampionsClashData";
  static constexpr auto Cloud = storage::GoingAlong(storage::UserDataType::champions_clash);
  static constexpr int MaxPlayerCount = 8;

  storage::StorageField<int> loop{this, "loop", 1};
  storage::Lesson<int> guideStep{this, "guideStep", 2};  // the last one that was done
  storage::StorageField<bool> firstPoped{this, "firstPoped", 3};
  storage::StorageField<bool> freeLiveSend{this, "freeLiveSend", 4};  // the gift for joining was given
  storage::StorageField<bool> clickedIcon{this, "clickedIcon", 5};
  storage::StorageField<int> winStage{this, "winStage", 6};  // read by no feature any more; players have it
  storage::StorageField<int> curStage{this, "curStage", 7};  // 0: not in a run
  storage::StorageField<int64_t> curStageEndTime{this, "curStageEndTime", 8};
  storage::StorageField<bool> curStageSettled{this, "curStageSettled", 9};
  storage::StorageField<ChampionsClashAnalysisData> analysisData{this, "analysisData", 10};
  storage::StorageList<ChampionsClashRobotData> robots{this, "robots", 11};
  // The player first.
  storage::StorageList<ChampionsClashChampionData> championDatas{this, "championDatas", 12};
  storage::StorageField<bool> isFinished{this, "isFinished", 13};  // over for the player until it opens again
  storage::StorageField<ChampionsClashFollowZoneConfig> zoneConfig{this, "zoneConfig", 14};
  storage::StorageField<ChampionsClashDifficultConfig> difficultConfig{this, "difficultConfig", 15};
  storage::StorageField<ChampionsClashWinRateConfig> winRateConfig{this, "winRateConfig", 16};
  // Read by no feature any more; players have it.
  storage::StorageField<int> updateVersion{this, "updateVersion", 17};
  storage::StorageField<bool> stallToastShown{this, "stallToastShown", 18};

  void Reset();         // the run is over
  void TakeSettings();  // those of now hold for the run that begins
  std::string PlayerId() const { return championDatas.IsEmpty() ? "" : championDatas[0].ownerId.Get(); }
  bool IsValid() const {
    return curStage == 0 || (championDatas.Count() == MaxPlayerCount && robots.Count() == MaxPlayerCount - 1);
  }
};

}  // namespace events
