#pragma once
// The streak cup: twenty players, two days. Each level won in a row blows on the fire, and pays more than the one
// before: 1, 2, 4, 6, 10. A lost one puts it out. Whoever wins a level has joined; there are gifts on the way, and
// a prize by place in the end.
#include "events/oneshot/RobotEngine.h"

namespace events {

// Where the player stands on the way to the next gift.
struct OneShotTrack {
  int gift = 0;  // from 0; their number when all are won
  int score = 0, need = 0;
  std::vector<int> due;  // bundles that are reached and not given
  bool IsAllWon() const { return need == 0; }
};

class OneShotManager : public RaceEvent<TimeActivityOf<OneShotManager, OneShotData, Poster_OneShot>> {
 public:
  static constexpr int NEW_BOT_COUNT = BotInitializer::NUM_BOTS, IconHideTime = 7200;  // seconds
  OneShotManager();
  bool IsOpen() override;
  std::string BuffIcon() const override { return "ui_oneshot_collection"; }
  int RedPointCount() override;

  // --- the fire ---
  std::span<const int> WinCountScoreFactor() const;
  int SelfFactorIndex() const;  // how high it burns: what the next won level pays, from 0
  int FireOnPage = 0;           // that it has shown last
  // The others play up to now. Asked when somebody looks, or plays: what they do by the minute isn't worth a record.
  void UpdateRobot();
  void OnTimeKnown();  // after a start, and after a return: what they did meanwhile shows at home

  // --- gifts on the way ---
  OneShotTrack Track() const { return TrackOf(Cup().Score); }
  OneShotTrack TrackSeen() const;                      // as the page has shown it last
  static int NeedOf(int gift);                         // points; 0: there is none
  rewards::RewardList TakeGifts(const char* fromWay);  // all that are due

  PlacePrize PrizeOf(int place) const override;
  void OnLevelBegins() override;
  void OnLevelEnds(LevelEnd end) override;

 private:
  static OneShotTempData& Cup() { return Data().TempData; }
  static OneShotPersistentData& Player() { return Data().PersistentData; }
  OneShotPlayer Self() const;
  static OneShotTrack TrackOf(int points);

  // --- its times ---
  void OnNewRun() override;
  void OnReady() override;
  Invitation Invited() override { return {Data().isFirstPopped, Cup().IsDailyPopped, Cup().LevelsToday}; }
  void ReportPage(const char* pageFrom) override;
  void Report(const char* name, std::vector<std::pair<std::string, std::string>> values) const;
  double Elapsed() const;

  // --- the race ---
  std::vector<int> Prizes() const override { return {PrizeOf(1).bundle}; }
  RaceResult& Result() const override { return Data().raceResult; }
  void Begin(int64_t now) override;
  RaceRound Round() const override { return UntilEventEnds(Cup().IsJoin); }
  std::vector<Racer> Field() const override;
  social::PlayerLeaderboardCellData LooksOf(int racer) const override;
  bool Gain(int /*racer*/, int64_t /*at*/) override { return true; }  // they go by Drive
  void Decide(const std::vector<int>& places) override;
  ui::IUICtrlBase* ShowPrize(int prize, std::function<void()> then) override;
  void TryJoin();
  void Drive(PlayerEventKind event);
  double DrivenUntil() const;  // so far the others have played, in seconds since the event opened
  double ElapsedForRobots() const;
  static bool HasNewRobots() { return Player().EngineKind == int(RobotEngineKind::Bots); }

  // --- the player's points ---
  int CollectedInLevel() override;
  int ScoreOfLevel() override { return WinCountScoreFactor()[size_t(SelfFactorIndex())]; }
  void AddOwnScore(int score, int64_t now) override;

  LegacyRobotEngine m_legacyRobots;
  NewBotRobotEngine m_bots;
};

}  // namespace events
