#pragma once
// The brave rush: eight stand on a ring in the lagoon, and each won level is a point. Every ten minutes the
// slower half goes into the water; who is left after the third time has won. Whoever fell in may begin anew
// as long as the event lasts.
//
// How the seven others play: BraveRushManager_Robots.cpp.
#include "activities/race/RacePace.h"
#include "analytics/Report.h"
#include "events/braverush/BraveRushData.h"

namespace events {

class BraveRushManager : public RaceEvent<TimeActivityOf<BraveRushManager, BraveRushData, Poster_BraveRush>> {
 public:
  static constexpr int ROUND_DURATION = 600, MAX_ROUND = 3, TOTAL_ROBOT_COUNT = 7;
  static constexpr int GRAND_REWARD_ID = 2181, SMALL_REWARD_ID = 2182;  // of the last rounds
  BraveRushManager();
  std::string BuffIcon() const override { return "ui_braverush_collect_star"; }
  int RedPointCount() override { return IsRacing() ? 0 : RaceEvent::RedPointCount(); }

  // --- for its pages ---
  bool PendingMatchEntryFromStart = false;  // a match has begun, and its page hasn't shown it
  bool OnStartUIShown();                    // true the first time ever
  struct RankEntry {
    bool isPlayer = false;
    int robotIndex = -1, score = 0;
  };
  std::vector<RankEntry> GetSortedRankings() const;  // of those still in, the best first
  std::vector<RankEntry> RankingsOfResult() const;   // when the round ended whose result waits to be seen
  bool HasSurvived() const;                          // that one
  int GetAliveCount() const { return int(Places().size()); }
  bool IsInDangerZone(int rank) const;  // whoever stands there would fall now
  bool IsPlayerInDangerZone() const { return IsRacing() && IsInDangerZone(PlaceOf(0)); }
  void ReportPage(const char* pageFrom) override;
  social::PlayerLeaderboardCellData LooksOf(int racer) const override;

  // --- how the others play ---
  int64_t NextScoreTime(int robotIndex) const;
  int GetScoreByTailNumber(int level) const;                      // what a level brings them
  int GetRobotMultiplier(const BraveRushRobotInfo& robot) const;  // and by how much it is boosted

 private:
  // --- its times ---
  void OnNewRun() override;
  bool IsAllWon() const override;
  Invitation Invited() override {
    return {Data().isFirstPopped, Data().isDailyPopped, Data().dailyPassedLevel};
  }
  void OnReady() override;
  void Report(const char* name, analytics::Parameters first = {},
              const analytics::Parameters& last = {}) const;
  analytics::Parameters Standing() const;

  // --- the match ---
  void Tick() override;
  int Stage() const override;
  std::vector<int> Prizes() const override { return {0, SMALL_REWARD_ID, GRAND_REWARD_ID}; }
  RaceResult& Result() const override { return Data().raceResult; }
  void Begin(int64_t now) override;
  RaceRound Round() const override;
  std::vector<Racer> Field() const override;
  bool Gain(int racer, int64_t at) override;
  void Decide(const std::vector<int>& places) override;
  ui::IUICtrlBase* ShowPrize(int prize, std::function<void()> then) override;

  // --- the player's points ---
  int ScoreOfLevel() override { return 1; }
  void AddOwnScore(int score, int64_t now) override;

  // --- who the others are, and how fast ---
  void InitRobots(int64_t now);
  void CreateRobotInfo(const std::string& name, RobotTier tier, int64_t now);
  Bounds<float> TimeFactorsOf(RobotTier tier) const;
  static int GetRandomInitialLevel();
  float GetPlayerAvgT() const;
  float PlayerPace() const;  // seconds of a level that the others go by
  void OnPlayerClearLevel(int multiplier);

  int64_t m_lastSeen = 0, m_awayFrom = 0, m_awayUntil = 0;  // the others are slower while the player is away
};

}  // namespace events
