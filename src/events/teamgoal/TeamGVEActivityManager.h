#pragma once
// The team's goal, from Monday to Wednesday: every won level adds to a common bar, and at each of three marks a chest
// opens for all who took part. Those who brought most get a prize at the end.
#include <set>

#include "activities/race/BoatRace.h"
#include "activities/teamevents/ScorerList.h"
#include "analytics/Report.h"
#include "events/teamgoal/M3UnionGVEInfo.h"

namespace events {

class TeamGVEActivityManager final
    : public TeamEvent<TimeSyntaxActivityOf<TeamGVEActivityManager>, M3UnionGVEInfo> {
 public:
  static constexpr int kGoals = 3;
  static inline const std::vector<int> RANK_REWARD_IDS{674, 675, 676};  // for the first places
  TeamGVEActivityManager();
  std::string BuffIcon() const override { return "ui_icon_collect_item_team_gve"; }

  // --- for its pages ---
  const M3UnionGVEProgress& Progress() const { return *Data().gveProgress; }
  const std::vector<int>& Marks() const { return Data().gveConfig->clan_goal; }
  int Rank() const { return Data().gveConfig->clan_stage; }
  int ChestOf(int goal) const;  // a bundle; 0: there is none
  GoalStatus StatusOf(int goal) const;
  std::vector<ScorerRow> Rows() const;
  struct Standing {
    int score = 0, place = 0;
  };
  Standing Seen() const { return {Data().seenScore, Data().seenPlace}; }  // as the page has shown it last
  Standing TakeSeen();  // and keeps what is now in its stead
  void OnStartShown();
  void Claim(int goal);
  bool IsClaiming(int goal) const { return m_claiming.contains(goal); }  // the server hasn't answered yet
  void Refresh() override;
  int Total() const override;
  int RedPointCount() override;  // chests that can be opened

  void Report(const char* name, analytics::Parameters first = {}) const;

 private:
  void AskForRound() override;
  void AskForConfig(int round);
  engine::Json ReportBody() const override;
  void OnReported(const engine::Json& data) override;
  void OnWonLevel(int count) override;
  engine::Task<TeamResult> TakeResult(engine::CancelToken running) override;
  void Forget() override;
  const std::vector<TeamScorer>& Members() const override { return Progress().clan_users_score; }
  void OnOpen() override;
  bool IsStartDue() override;
  void TakeProgress(const engine::Json& data);
  void KeepClaim(int goal);
  std::vector<GoalClaim> TakeClaimed();  // that the server has agreed to
  void PayClaimed();

  std::set<int> m_claiming;
};
inline TeamGVEActivityManager& TeamGoal() { return TeamGVEActivityManager::Instance(); }

namespace event {
// A goal's chest was opened, with what was in it: the player has it already.
inline constexpr core::Event<int, rewards::RewardList> OnCliamRewardSuccess{"OnCliamRewardSuccess"};
}  // namespace event

}  // namespace events
