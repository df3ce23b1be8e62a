#pragma once
// The duel of two teams, every fourth week in place of the contest or of the team's goal. Won levels drop coins into a
// pot between the crews; gifts lie on the way, and some start a frenzy, in which everything counts more. At the end all
// keep their coins, and those of the losers are shared out among the winners who took part.
#include "activities/teamevents/ScorerList.h"
#include "analytics/Report.h"
#include "events/teamduel/JackpotData.h"

namespace Game::Proto {
class ConfJackpotData;
}

namespace events {

// From what the player has seen last to now. Its gifts are paid when he hears of it.
struct JackpotWay {
  JackpotStanding from, to;
  struct Step {
    int mark = 0;  // of the way's progress
    rewards::RewardList given;
  };
  std::vector<Step> steps;
  rewards::RewardList Unseen() const;  // but for a frenzy, which is told by itself
};

class JackpotManager final
    : public TeamEvent<TimeActivityOf<JackpotManager, JackpotData, Poster_Jackpot>, JackpotData> {
 public:
  static constexpr int GVG_TIME_ID = 5901, GVE_TIME_ID = 5902;  // rows of its times: in whose place it comes
  static constexpr int MIN_MEMBER_COUNT = 10;                   // as text 918411 says
  JackpotManager();
  std::string BuffIcon() const override { return "ui_icon_jackpot"; }
  bool TakesPlaceOf(int activityId) const override;  // of the contest or of the team's goal

  // --- the duel ---
  const JackpotRankDetail& Ranks() const { return *Data().rankDetail; }
  int Total() const override { return Data().score; }
  int TeamScore() const;  // with what the server hasn't heard of yet
  int EnemyScore() const { return Ranks().opponent_clan_info.score; }
  JackpotStanding Standing() const;
  static int CalculateSceneStage(int selfScore, int enemyScore);
  bool IsWinning() const;
  int GetIfWinSettleResult() const;  // the player's coins, if his team wins
  std::vector<ScorerRow> Rows() const;
  std::vector<TeamScorer> Crew() const;  // the best first, with what the server hasn't heard of yet
  const std::vector<TeamScorer>& Rivals() const { return Ranks().opponent_clan_rank; }

  // --- gifts on the way ---
  struct Step {
    const JackpotRewardTableData* row = nullptr;
    int mark = 0;  // from zero on
  };
  std::vector<Step> Steps() const;
  bool AreGiftsOfTeam() const { return JackpotType(Data().groupId.Get()) == JackpotType::Union; }
  JackpotStanding Seen() const { return *Data().displayed; }
  void NoteSeen(JackpotStanding standing);  // it has changed before his eyes; his gifts are still to come
  JackpotWay TakeWay();
  int RedPointCount() override;  // gifts that wait

  // --- its record in the cloud ---
  void Fill(Game::Proto::ConfJackpotData& record) const;
  void Take(const Game::Proto::ConfJackpotData& record);

  // --- frenzy ---
  int FrenzyMultiplier() const;  // 1: none
  int FrenzyRemainTime() const;  // seconds
  void ActivateFrenzy(int multiplier, int seconds);
  static int GetFrenzyMultiplier(const rewards::RewardData& reward);  // that it starts; 1: it is no such gift

  void OnStartShown() { Data().autoPoped = true; }
  void Refresh() override;
  void Report(const char* name, analytics::Parameters first = {}) const;

 private:
  void OnOpen() override;
  void OnClose() override;
  bool IsStartDue() override;
  void AskForRound() override;
  engine::Json ReportBody() const override;
  void OnReported(const engine::Json&) override { Refresh(); }
  int CollectedInLevel() override;
  void OnWonLevel(int count) override;
  void OnPotGrown(int stageBefore);
  engine::Task<TeamResult> TakeResult(engine::CancelToken running) override;
  void Forget() override;
  const std::vector<TeamScorer>& Members() const override { return Ranks().clan_rank; }
  bool AreRanksKnown() const override { return !Ranks().match_id.empty(); }
  void TakeRanks(const engine::Json& data);
  engine::Json OfMatch() const { return engine::Json::Object{{"match_id", Round().group}}; }
};

}  // namespace events
