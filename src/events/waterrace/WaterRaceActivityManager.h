#pragma once
// The water race: regattas of five yachts, one after the other. Each won level is a stage for the player's own, and
// his rivals sail by their clocks. The first three win a prize, and the next regatta is longer; each third win brings
// a box, too. Whoever is first meets faster rivals the next time, whoever is last slower ones.
#include "activities/race/BoatRace.h"
#include "activities/race/RacerText.h"
#include "events/waterrace/WaterRaceData.h"
#include "events/waterrace/WaterRaceRound.h"
#include "level/windows/EventPanels.h"

namespace events {

struct WaterRaceBox {
  int prize = 0;
  bool isWon = false;
};

class WaterRaceActivityManager : public BoatRaceEvent<WaterRaceActivityManager> {
 public:
  static constexpr int ROBOTS_NUM = 4, TOTAL_ROUND_COUNT = 12, BOX_REWARD_INTERVAL = 3;
  WaterRaceActivityManager();
  std::string BuffIcon() const override { return "ui_icon_collect_item_waterrace"; }
  bool IsShowBanner(level::PopPositionType position);

  // --- the way through the regattas ---
  int WaterRaceMaxRoundCount() const;
  std::vector<WaterRaceBox> Boxes() const;  // of the way
  bool IsJumpDue() const { return Data().isJumpDue; }
  int DueBox() const { return Data().dueBox; }       // that comes with the jump, from 1; 0: none
  rewards::RewardList PrizeOfBox(size_t box) const;  // from 1
  int TakeJump();                                    // it has been seen; gives the same

  PlacePrize PrizeOf(int place) const override;

  // --- BoatHost ---
  int Goal() const override;
  std::vector<BoatWay> Ways() const override;
  void OnWaysSeen() override;
  std::vector<int> PrizesOfPlaces() const override;
  std::string GetStageName() const override;
  std::string SaysOfRace() const override;
  bool TakeFirstLook() override;

  void ReportTap() const;  // on its icon
  void OnLevelBegins() override;
  void OnLevelEnds(LevelEnd end) override;
  storage::IStorageModule* StoredData() const override { return &Data(); }

 private:
  static WaterRaceData& Data() { return WaterRaceData::Instance(); }
  bool IsInGameUpdateActivity() const override { return true; }
  void OnNewRun() override;
  static void BeginWay();
  void OnReady() override;
  void ShowJump();
  bool IsAllWon() const override;
  void OnNewDay() override;
  Invitation Invited() override { return {Data().isFirstPopped, Data().isDailyPopped, Data().passedLevels}; }
  void ReportPage(const char* pageFrom) override;
  void Report(const char* name, std::vector<std::pair<std::string, std::string>> values) const;

  // --- the race ---
  int Stage() const override;
  std::vector<int> Prizes() const override { return {}; }  // they go by places
  RaceResult& Result() const override { return Data().raceResult; }
  void Begin(int64_t now) override;
  RaceRound Round() const override;
  std::vector<Racer> Field() const override;
  social::PlayerLeaderboardCellData LooksOf(int racer) const override;
  bool Gain(int racer, int64_t at) override;
  rewards::RemovedRewards GivenOften() const override;
  void Decide(const std::vector<int>& places) override;
  ui::IUICtrlBase* ShowPrize(int prize, std::function<void()> then) override;
  void AddOwnScore(int score, int64_t now) override;
  void OnPlayerWin();

  static void SelectRank();
  const PosterWaterRaceTableData* PosterCfg() const;
  std::vector<int> RoundLevels() const;
  const WaterRaceRankTableData& Pace() const;
  WaterRaceCourse Course() const { return {Goal(), Pace()}; }
  WaterRaceRound& Yachts() const;
  void Store();
  StoredRound<WaterRaceRound> m_round;
};

}  // namespace events
