#pragma once
// The race voyage: who is the first to win so many levels in a row? A lost one takes the player's ship back to the
// pier, while the others sail on. Each of three stages has fewer rivals, a longer way and a greater prize; the last
// one may be sailed again and again.
#include "activities/race/BoatRace.h"
#include "activities/race/RacerText.h"
#include "events/racevoyage/RaceVoyageData.h"
#include "events/racevoyage/RaceVoyageRound.h"
#include "level/windows/EventPanels.h"

namespace events {

class RaceVoyageManager : public BoatRaceEvent<RaceVoyageManager> {
 public:
  static constexpr int MAX_STAGE = 3;
  RaceVoyageManager();
  static int GetNeedRobotCount(int stage) { return MAX_STAGE + 2 - stage; }
  std::string BuffIcon() const override { return "ui_icon_collect_racevoyage"; }
  bool IsShowBanner(level::PopPositionType position);
  std::optional<level::LevelStake> AtStake();
  int GetRaceVoyageStep(int defaultStep);  // how much harder the level is that would end the race

  // --- BoatHost ---
  int Goal() const override { return Config().ConfigLevel; }
  std::vector<BoatWay> Ways() const override;
  void OnWaysSeen() override;
  std::vector<int> PrizesOfPlaces() const override;
  std::string GetStageName() const override;
  std::string SaysOfRace() const override;
  bool TakeFirstLook() override { return std::exchange(m_isFirstRace, false); }

  void ReportTap() const;  // on its icon
  void OnLevelBegins() override;
  void OnLevelEnds(LevelEnd end) override;
  storage::IStorageModule* StoredData() const override { return &Data(); }

 private:
  static RaceVoyageData& Data() { return RaceVoyageData::Instance(); }
  void OnNewRun() override;
  Invitation Invited() override { return {Data().isFirstPopped, Data().isDailyPopped, Data().passedLevels}; }
  void ReportPage(const char* pageFrom) override;
  void ReportRules() const override;
  void Report(const char* name, std::vector<std::pair<std::string, std::string>> values) const;
  void ReportRace(const char* name, std::vector<std::pair<std::string, std::string>> values = {}) const;
  void Tick() override;

  // --- the race ---
  int Stage() const override;
  std::vector<int> Prizes() const override;
  RaceResult& Result() const override { return Data().raceResult; }
  void Begin(int64_t now) override;
  RaceRound Round() const override;
  std::vector<Racer> Field() const override;
  social::PlayerLeaderboardCellData LooksOf(int racer) const override;
  bool Gain(int racer, int64_t at) override;
  rewards::RemovedRewards GivenOften() const override;
  void Decide(const std::vector<int>& places) override;
  void AddOwnScore(int score, int64_t now) override;

  int ShownStage() const { return Step() == RaceStep::Decided ? Result().stage.Get() : Stage(); }
  const RaceVoyageConfigData& Config() const;
  RaceVoyageRound& Ships() const;
  RaceVoyageRobotInfo& Own() const { return Ships().Robots.front(); }
  void Store();
  void DriftBack();
  StoredRound<RaceVoyageRound> m_round;
  bool m_isFirstRace = false;  // of this run, just begun
};

}  // namespace events
