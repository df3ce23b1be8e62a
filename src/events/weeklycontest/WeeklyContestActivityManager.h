#pragma once
// The weekly contest: ten names from Monday to Sunday, a point for each won level, and prizes for the first three. The
// game server says who else takes part; without one, and in the places that it leaves free, there are simulated rivals.
// Who first meets it after its first day only counts along that week.
#include "activities/BaseTimeActivityManager.h"
#include "activities/ranks/RankedPlayers.h"
#include "engine/loop/Task.h"
#include "events/weeklycontest/WeeklyContestData.h"

namespace events {

using activities::LevelEnd;

using WeeklyContestPlayerRankInfo = RankedPlayer;

class WeeklyContestActivityManager
    : public TimeActivityOf<WeeklyContestActivityManager, WeeklyContestData, Poster_WeeklyContest> {
 public:
  static constexpr int MAX_RANK_NUM = 10;
  WeeklyContestActivityManager();
  void OnLevelEnds(LevelEnd end) override;
  bool IsOpen() override;  // with all ten

  std::vector<WeeklyContestPlayerRankInfo> GetRankList() const;  // the best first
  int GetSelfRank() const { return Data().selfRankData->rankData->rank; }
  int GetLastSelfRank() const { return Data().selfRankData->rankData->lastRank; }  // that he has seen
  int GetBestRank() const;                                     // of the weeks before; 0: there are none
  static int GetRankRewardId(int rank);                        // 0: none
  bool HasClimbed() { return Data().showRedTip && IsOpen(); }  // since the player looked at the list
  bool NeedNewGuide() { return !Data().isNewGuideFinished && IsRunning(); }
  void OnNewGuideSeen() { Data().isNewGuideFinished = true; }
  bool IsListNew() { return !Data().isListRefreshed && IsOpen(); }  // nobody has seen it in this round
  void OnListSeen();
  const std::string& Overtaken() const { return m_overtaken; }  // by the last won level; empty: nobody

  void ReportPage(const char* from) const;
  void Report(const char* event, std::vector<std::pair<std::string, std::string>> first = {}) const;

 private:
  void OnOpen() override;
  void Tick() override;
  bool OnSettle() override;
  void OnClose() override;
  std::optional<EventPrize> DuePrize() override;
  static int64_t Now();
  int64_t RoundEnd() const;

  engine::Task<> Join();
  engine::Task<int> AskForNumber();  // of the round; 0: the server hasn't told it
  engine::Task<> LearnNumber();
  engine::Task<std::optional<int>> AskForRound();  // none: the server hasn't told it, or the others in it
  engine::Task<> Refresh();                        // what the other players have won
  engine::Task<> ShowPodium();
  engine::Json OfRound() const;
  static void ReadPlayers(int round, const engine::Json& rows);
  void BeginRound(int round);
  void AddRobots(int count);
  void PlayRobots(int64_t now);
  int Week() const;  // to which a win belongs now
  void CountAhead();
  void RefreshRankList();
  std::string FindOvertaken(const std::vector<WeeklyContestPlayerRankInfo>& before) const;
  engine::Task<> ReportLevels();
  std::string RobotScores() const;  // for reports: "12|-1|..."
  std::string FriendScores() const;

  std::string m_overtaken;
  bool m_isJoining = false, m_isSettling = false;
  int m_reported = -1;   // levels that the server has heard of in this run of the game
  double m_askedAt = 0;  // the server, in real seconds; 0: not yet in this round
};

namespace event {
inline constexpr core::Event<> OnWeeklyContestRankRefreshed{"OnWeeklyContestRankRefreshed"};
}

}  // namespace events
