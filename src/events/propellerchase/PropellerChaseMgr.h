#pragma once
// The propeller chase: half an hour against four rivals. Each propeller that the player builds is a point, and so
// is each move left in a won level; who has most wins the prize of the stage. There are three stages each time
// that the event opens.
#include "events/propellerchase/PropellerChaseData.h"
#include "player/PlayerBasicInfo.h"

namespace events {

class PropellerChaseMgr
    : public RaceEvent<TimeActivityOf<PropellerChaseMgr, PropellerChaseData, Poster_PropellerChase>> {
 public:
  static constexpr int HalfAnHour = 1800, MaxStage = 3;
  PropellerChaseMgr();
  int GetDifficultyLevel() const { return Data().activityLevel + Stage() - 1; }
  int LeftToDo() const override { return StagesLeft(MaxStage, Data().curStageId - 1); }
  std::string BuffIcon() const override { return "ui_propellerchase_tianzixiao"; }

  void OnLevelBegins() override;
  void OnLevelEnds(LevelEnd end) override;

 private:
  // --- its times ---
  void OnNewRun() override;
  bool IsAllWon() const override { return Data().curStageId > MaxStage && Step() != RaceStep::Decided; }
  void OnNewDay() override;
  int Gift() const override { return 35; }
  int InviteAfterWins() const override { return 2; }
  Invitation Invited() override {
    return {Data().isFristPopped, Data().isDailyPopped, Data().dailyPassedLevel};
  }
  void ReportPage(const char* pageFrom) override;
  void ReportRules() const override;
  void Report(const char* name, std::vector<std::pair<std::string, std::string>> values = {}) const;

  // --- the race ---
  int Stage() const override { return std::clamp(Data().curStageId.Get(), 1, MaxStage); }
  std::vector<int> Prizes() const override;
  RaceResult& Result() const override { return Data().raceResult; }
  void Begin(int64_t now) override;
  RaceRound Round() const override;
  std::vector<Racer> Field() const override;
  social::PlayerLeaderboardCellData LooksOf(int racer) const override;
  bool Gain(int racer, int64_t at) override;
  void Decide(const std::vector<int>& places) override;
  void AddRobot(int number, player::PlayerBasicInfo& face, int64_t now);
  void PlanNextGain(PropellerChaseInfo& robot, int64_t at) const;

  // --- the player's points ---
  void OnKiteArrived(int cell);
  int ScoreOfLevel() override;
  void AddOwnScore(int score, int64_t now) override;
};

}  // namespace events
