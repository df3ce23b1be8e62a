#pragma once
// The contest, from Thursday to Sunday: twenty teams race for footballs. Won levels bring points, points fill a bar, and
// at its marks boxes open and footballs fly to the player's own row. Two badges are pinned beside the names of the best.
#include "activities/teamevents/ScorerList.h"
#include "analytics/Report.h"
#include "events/teamcontest/TeamGvgNewData.h"

namespace events {

// From what the player has seen last to now. Its boxes are paid when he hears of it.
struct GvgWay {
  int fromPoints = 0, toPoints = 0;
  int fromRank = 0, fromClanRank = 0;
  struct Box {
    int points = 0;  // at which it stands
    rewards::RewardList given;
  };
  std::vector<Box> boxes;
  rewards::RewardList Unseen() const;  // what lies in them
};

class NewTeamGVGManager final
    : public TeamEvent<TimeActivityOf<NewTeamGVGManager, TeamGvgNewData, Poster_TeamGVG>, TeamGvgNewData> {
 public:
  static constexpr int MIN_JOIN_TEAM_MEMBER_COUNT = 10;                   // as text 21155 says
  static inline const std::vector<int> ClanRewardList{1152, 1153, 1154};  // for the best of a team
  NewTeamGVGManager();
  std::string BuffIcon() const override { return "ui_teamgvg_new_icon_coin"; }
  bool CheckIconActive() override;
  // Home's icon: as it was, until the points of the last level have landed there.
  int RankOnIcon();
  int PointsOnIcon() { return Total() - CurrentCollectNum(); }

  // --- for its pages ---
  GvgSteps Steps() const { return GvgSteps(*Data().ConfigList); }
  const GVGNewRanks& Ranks() const { return *Data().ranks; }
  int Total() const override { return Data().score; }
  int SeenPoints() const { return std::min(Data().last_score.Get(), Total()); }  // some may still come
  std::vector<ScorerRow> Rows() const { return MemberRows(Steps().FootballsOf(Total())); }
  std::vector<ScorerRow> MemberRows(int ownFootballs) const;
  std::vector<ScorerRow> TeamRows() const;
  int TeamFootballs() const;                  // of his own team
  static std::vector<int> GroupRewardList();  // by places
  static std::string GetTeamGVGBadgeIcon(TeamGVGBadgeType badge);
  GvgWay TakeWay();
  void Refresh() override;
  int RedPointCount() override { return int(Steps().Next(Data().last_score, Total()).size()); }
  bool HasPrizeToTake() override;  // some steps bring footballs, and no box
  bool IsRulesGuideDue() const { return !Data().rules_guide_completed; }
  void OnRulesShown() { Data().rules_guide_completed = true; }
  void OnStartShown();
  static bool IsTeamSmall();
  bool IsBestOfTeam() const;  // with the badge for it

  void Report(const char* name, analytics::Parameters first = {}) const;

 private:
  void OnOpen() override;
  bool IsStartDue() override;
  void AskForRound() override;
  engine::Json ReportBody() const override;
  void OnReported(const engine::Json&) override { Refresh(); }
  void OnWonLevel(int count) override;
  engine::Task<TeamResult> TakeResult(engine::CancelToken running) override;
  void Forget() override;
  const std::vector<TeamScorer>& Members() const override { return Ranks().user_list; }
  bool AreRanksKnown() const override { return PlaceOfPlayer(Ranks().user_list) > 0; }
  void TakeTeams(const engine::Json& data);
  void TakeMembers(const engine::Json& data);
  void WearBadge(TeamGVGBadgeType badge);
  engine::Json OfGroup() const;
  void OnRankChange(const engine::Json& data);
  void ReportBox(const TeamGvgNewConfigItem& box) const;

  analytics::Parameters m_toldSettings;  // of the server, in reports
  int m_rankOnIcon = 0;
};

}  // namespace events
