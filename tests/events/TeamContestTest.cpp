// The contest: points become footballs, boxes are paid with the mark, and the end brings what the tables promise, once.
#include "events/teamcontest/TeamContestWindows.h"

#include "events/teamgoal/TeamGoalWindows.h"
#include "net/GameServer.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/RewardWindows.h"
#include "support/TeamEvents.h"

namespace {

using namespace events;
using core::DateTime;

// Follows a player's points through the contest: GvgSteps turns them into footballs and badges,
// NewTeamGVGManager pays the boxes he has passed, and the round's end adds the prizes. The first
// tests need the step table alone, the others a simulated server. The phone counts points while
// the server is told footballs, so where the server's word matters, tests first wait for the wins
// in Ranks(). TakeWay() hands out what was passed since the last call and moves the mark, so a
// second call finds nothing.
TEST(GvgStepsTest, PointsBecomeFootballsAndBack) {
  const GvgSteps steps({});  // the usual ones
  // A step pays only when it is full: 59 points still make 30 footballs and the 60th brings 70.
  // Past 510 each further ten points add 100, so 529 counts one such step (760) and 541 three
  // (960).
  for (const auto& [points, footballs, badge] :
       std::initializer_list<std::tuple<int, int, int>>{{9, 0, 0},
                                                        {10, 10, 0},
                                                        {59, 30, 0},
                                                        {60, 70, 0},
                                                        {110, 170, 1},
                                                        {510, 660, 2},
                                                        {529, 760, 2},
                                                        {541, 960, 2}}) {
    EXPECT_EQ(steps.FootballsOf(points), footballs) << points;
    EXPECT_EQ(int(steps.BadgeOf(points)), badge) << points;
    // The way back loses what lay between two steps: 59 points give 30 footballs, and these give
    // some number from 30 to 59, never more than he had.
    const int known = steps.PointsOf(footballs);
    EXPECT_LE(known, points);
    EXPECT_EQ(steps.FootballsOf(known), footballs) << points;
  }
  // Steps that end after the first number and up to the second, so 10 is already behind him at 25.
  EXPECT_EQ(steps.Next(25, 65), (std::vector{30, 60}));
  EXPECT_EQ(steps.Next(505, 541), (std::vector{510, 520, 530, 540}));
  EXPECT_FALSE(steps.BeginsAnew(30));
  for (const int end : {110, 510, 520, 530}) EXPECT_TRUE(steps.BeginsAnew(end)) << end;
}

TEST(GvgStepsTest, AListThatMakesNoSenseIsLeftOut) {
  const std::vector<int> nine(9, 10);
  std::vector<int> endsWithNothing = nine;
  endsWithNothing.back() = 0;
  // Three entries instead of nine, or a last step of length zero, bring back the usual table,
  // where 60 points are 70 footballs.
  for (const auto& points : {std::vector{10, 20, 30}, endsWithNothing})
    EXPECT_EQ(GvgSteps(GvgSteps::Build(points, nine, nine)).FootballsOf(60), 70);
  // The lists hold lengths and not totals: six steps of ten points at ten footballs each make 60,
  // which also tells this list from the usual one.
  EXPECT_EQ(GvgSteps(GvgSteps::Build(nine, nine, nine)).FootballsOf(60), 60);
}

struct TeamContestTest : tests::TeamEvents {
  NewTeamGVGManager& contest = NewTeamGVGManager::Instance();
  TeamGvgNewData& data = TeamGvgNewData::Instance();

  TeamContestTest() : TeamEvents({"TeamGVGRewardTable"}) {
    Begin(DateTime(2026, 3, 12, 1));  // a Thursday
    Join();
  }
  void Join() {
    ASSERT_TRUE(Comes([&] { return contest.IsJoined() && !contest.Ranks().group_clans.empty(); }));
    Settle();
  }
  static int CoinsOf(std::vector<int> bundles) {
    int coins = 0;
    for (int bundle : bundles) {
      for (const rewards::RewardData& reward : rewards::RewardManager::Instance().GetRewardBundle(bundle))
        coins += reward.IsCoin() ? reward.rewardNum : 0;
    }
    return coins;
  }
};

TEST_F(TeamContestTest, BoxesArePaidAsThePageOpensWhateverItShows) {
  const int coins = user().Gems;
  Win(contest, 30);
  EXPECT_EQ(contest.RedPointCount(), 2);
  EXPECT_TRUE(contest.HasPrizeToTake());
  UICtrlNewTeamGVGMain::OpenUI();
  Wait(0.6f);  // the first box isn't reached yet
  PressBack();
  Wait(1);
  EXPECT_EQ(user().Gems, coins + CoinsOf({1146, 1147}));
  EXPECT_TRUE(LooksThroughHome<rewards::UICtrlCommonReward>()) << "what he hasn't seen";
  Kill();
  EXPECT_TRUE(contest.TakeWay().boxes.empty());
  EXPECT_EQ(contest.Steps().FootballsOf(contest.Total()), 30);
  data.score = 530;
  // Called only to move the mark to 530; the ten wins after it end one step, at 540, which brings
  // footballs but no box.
  contest.TakeWay();
  Win(contest, 10);
  EXPECT_EQ(contest.RedPointCount(), 1);
  EXPECT_FALSE(contest.HasPrizeToTake()) << "only footballs";
}

TEST_F(TeamContestTest, ItsPageComesInAsHeSawItLast) {
  Win(contest, 30);
  ASSERT_EQ(contest.TakeWay().toPoints, 30);
  Win(contest, 30);
  UICtrlNewTeamGVGMain::OpenUI();
  // He has 60 by now, but the page begins at the 30 that the last TakeWay() kept.
  EXPECT_EQ(TextOf("Points_txt"), "30") << "before any answer";
  UICtrlNewTeamGVGMain::CloseUI();
  Wait(1);
}

TEST_F(TeamContestTest, ABadgeHasItsLineAndTheIconClimbsOnceThePointsHaveLanded) {
  const auto member = [](const char* id, int footballs, TeamGVGBadgeType badge) {
    activities::TeamScorer scorer;
    scorer.user_id = id, scorer.score = footballs, scorer.medal = int(badge), scorer.status = "normal";
    return scorer;
  };
  data.ranks->user_list = {member("A", 700, TeamGVGBadgeType::Badge_AllStar),
                           member("B", 183, TeamGVGBadgeType::Badge_CorePlayer),
                           member("C", 15, TeamGVGBadgeType::None), member("D", 7, TeamGVGBadgeType::None)};
  std::vector<int> places, footballs;
  for (const activities::ScorerRow& row : contest.MemberRows(0)) {
    places.push_back(row.place);
    footballs.push_back(row.Score());
  }
  // The very first row belongs to no kind: it is the one that carries noticeValue. Each kind then
  // has a line with place 0 before its members, and the places count on across the kinds.
  EXPECT_EQ(places, (std::vector{0, 0, 1, 0, 2, 0, 3, 4})) << "a line over each kind";
  EXPECT_EQ(footballs, (std::vector{0, 0, 700, 0, 180, 0, 15, 10}));

  data.ranks->user_list.push_back(member("P1", 0, TeamGVGBadgeType::None));
  data.ranks->clan_rank = 9;
  EXPECT_EQ(contest.RankOnIcon(), 9);
  // From here until SyncTempData() the icon keeps its old values, so the new rank 4 must not show
  // before the points have landed.
  contest.SyncRealData();  // a level was won
  data.ranks->clan_rank = 4;
  EXPECT_EQ(contest.RankOnIcon(), 9);
  EXPECT_EQ(contest.PointsOnIcon(), 0);
  contest.SyncTempData();  // they have landed
  EXPECT_EQ(contest.RankOnIcon(), 4);
  EXPECT_EQ(contest.PointsOnIcon(), contest.Total());
}

TEST_F(TeamContestTest, WhoBringsTooLittleReadsWhatIsMissingAndWhatWas) {
  Win(contest, 4);
  EXPECT_EQ(contest.MemberRows(0).front().noticeValue, 6);
  const auto says = [&](int place) {
    // Place 1 is a team that has won, so only his own four points keep the prize from him; with
    // place 0 the other text comes, though his points are the same.
    data.teamRound->result = {.place = place, .isShown = true};
    UICtrlNewTeamGVGSettle::OpenUI();
    Wait(1);
    const std::string text = TextOf("NoPrize_txt");
    UICtrlNewTeamGVGSettle::CloseUI();
    Wait(1);
    return text;
  };
  EXPECT_EQ(says(1), "It takes 10 points to share in your team's prize. You had 4.");
  EXPECT_EQ(says(0), "No prize this time. The next round comes soon!") << "his team has won none";
  Win(contest, 6);
  EXPECT_EQ(contest.MemberRows(0).front().noticeValue, 0);
}

TEST_F(TeamContestTest, OnANewPhoneFootballsArePointsAgainAndBoxesStayOpen) {
  Win(contest, 35);
  ASSERT_TRUE(
      Comes([&] { return !contest.Ranks().user_list.empty() && contest.Ranks().user_list[0].score == 30; }));
  // 35 points reached the server as 30 footballs, so the five above the step are gone once the
  // phone forgets them.
  data.score = data.last_score = 0, data.last_group = "";  // nothing is known of him
  contest.Refresh();
  ASSERT_TRUE(Comes([&] { return contest.Total() > 0; }));
  EXPECT_EQ(contest.Total(), 30);
  EXPECT_TRUE(contest.TakeWay().boxes.empty());
}

TEST_F(TeamContestTest, ABoxThatWasntOpenedWaitsForWhoComesBackAndOnANewPhone) {
  for (const bool isNewPhone : {false, true}) {
    // 12 points shrink to 10 when he comes back from T2; 24 more make 34, which is 30 footballs.
    // So the first round leaves the box at 10 and the second the one at 30.
    Win(contest, isNewPhone ? 24 : 12);
    const int footballs = contest.Steps().FootballsOf(contest.Total());
    ASSERT_TRUE(Comes([&] {
      return !contest.Ranks().user_list.empty() && contest.Ranks().user_list[0].score == footballs;
    }));
    if (isNewPhone) {
      ChangePhone();
    } else {
      JoinTeam("T2"), Join();
      EXPECT_TRUE(contest.TakeWay().boxes.empty()) << "of the other team";
      JoinTeam("T1");
    }
    Join();
    ASSERT_TRUE(Comes([&] { return contest.Total() > 0; }));
    EXPECT_EQ(contest.Total(), isNewPhone ? 34 : 10) << "the server knows of ten and thirty";
    EXPECT_EQ(contest.TakeWay().boxes.size(), 1u) << isNewPhone;
    EXPECT_TRUE(contest.TakeWay().boxes.empty()) << isNewPhone;
  }
}

TEST_F(TeamContestTest, WhicheverPhoneIsOpenedFirstPaysForTheEnd) {
  Win(contest, 12);
  ASSERT_TRUE(
      Comes([&] { return !contest.Ranks().user_list.empty() && contest.Ranks().user_list[0].score == 10; }));
  EndsOnAnotherPhone(contest);
}

TEST_F(TeamContestTest, AServerThatStumblesAtTheEndCostsNoPrize) {
  Win(contest, 12);
  ASSERT_TRUE(
      Comes([&] { return !contest.Ranks().user_list.empty() && contest.Ranks().user_list[0].score == 10; }));
  Pass(4 * 24);
  server.Next("10053", "fail", {{"times", 2}});
  ASSERT_TRUE(Comes([&] { return contest.Round().IsSettled(); }));
  EXPECT_EQ(contest.Round().result.prizes.size(), 3u) << "of the team, of the player, and a box";
}

TEST_F(TeamContestTest, HisTeamSeesABadgeOfWhichTheServerHasntHeard) {
  const auto medal = [this] {
    return server.Rows("select coalesce(medal, 0) medal from players where uid='P1'")[0]["medal"].AsInt();
  };
  Win(contest, 110);
  ASSERT_TRUE(Comes([&] { return medal() == 1; }));
  Settle();
  // Takes the medal away behind the phone's back; Refresh() must notice the difference and send it
  // again.
  server.Rows("update players set medal=0 where uid='P1'");
  contest.Refresh();
  EXPECT_TRUE(Comes([&] { return medal() == 1; }));
}

TEST_F(TeamContestTest, HisTeamClimbsOnceHeHasSeenHisBadge) {
  constexpr int kTeams = 1;
  Win(contest, 110);
  Settle();
  // An old rank of 21 gives his team a climb to show, which has to wait until the badge window is
  // gone.
  data.last_clan_rank = 21;
  UICtrlNewTeamGVGMain::OpenUI();
  const auto tab = [] { return UICtrlNewTeamGVGMain::UICtrl()->View()->Tabs->CurrentTabIndex(); };
  ASSERT_TRUE(Comes([] { return UICtrlNewTeamGVGBadgeUpgrade::UICtrl() != nullptr; }));
  Wait(5);
  EXPECT_NE(tab(), kTeams);
  UICtrlNewTeamGVGBadgeUpgrade::UICtrl()->Destroy();
  Wait(8);
  EXPECT_EQ(tab(), kTeams);
  UICtrlNewTeamGVGMain::CloseUI();
}

TEST_F(TeamContestTest, WhoChangesTeamsIsPaidForTheFirstOnly) {
  Win(contest, 12);
  ASSERT_TRUE(
      Comes([&] { return !contest.Ranks().user_list.empty() && contest.Ranks().user_list[0].score == 10; }));
  EXPECT_EQ(contest.TakeWay().boxes.size(), 1u);
  // Taken after the box was paid, so equal coins at the end mean no further prize.
  const int coins = user().Gems;
  // T1 is the team he first played for, so only there he isn't barred. The last stop is T2, which
  // means that the end owes him nothing.
  for (const char* team : {"T2", "T1", "", "T2"}) {
    JoinTeam(team);
    if (!*team) continue;
    Join();
    const bool isFirst = std::string(team) == "T1";
    EXPECT_EQ(contest.IsBarred(), !isFirst) << team;
    EXPECT_EQ(contest.Total(), isFirst ? 10 : 0) << "what the server has of him there";
    if (!isFirst) Win(contest, 40);
    EXPECT_TRUE(contest.TakeWay().boxes.empty()) << team;
  }
  Pass(4 * 24);
  EXPECT_TRUE(Comes([&] { return !contest.IsSettling() && contest.State() != ActivityState::ON; }));
  EXPECT_EQ(user().Gems, coins);
}

TEST_F(TeamContestTest, WhatTheServerDoesNotRunIsNotSeen) {
  JoinTeam("");
  server.Next("10050", "answer", {{"answer", R"({"code": 0, "data": {"switch": false, "gvg_type": 1}})"}});
  JoinTeam("T1");
  ASSERT_TRUE(Comes([&] { return !contest.CheckIconActive(); }));
  EXPECT_FALSE(contest.IsJoined());
}

TEST_F(TeamContestTest, TheEndBringsWhatTheTablesPromiseOnce) {
  Win(contest, 12);
  ASSERT_TRUE(
      Comes([&] { return !contest.Ranks().user_list.empty() && contest.Ranks().user_list[0].score == 10; }));
  const int coins = user().Gems;
  Pass(4 * 24);
  server.Next("10052", "lost");
  server.Next("10053", "twice");
  // Each run is killed after more steps than the last, so the break can fall into different stages
  // of settling. Server and game are moved by hand here, one update and one step at a time.
  for (int steps : {10, 30, 60, 120}) {
    Check();
    for (int i = 0; i < steps; ++i) net::GameServer::Instance().OnUpdate(), Step();
    Kill();
  }
  ASSERT_TRUE(Comes([] {
    if (UICtrlTeamGVEPoints::UICtrl()) PressBack();  // of the next event
    return UICtrlNewTeamGVGSettle::UICtrl() != nullptr;
  }));
  const std::vector<int>& prizes = contest.Round().result.prizes;
  EXPECT_EQ(prizes.size(), 3u) << "of the team, of the player, and a box that was never opened";
  const int expected = coins + CoinsOf(prizes);
  EXPECT_TRUE(contest.TakeWay().boxes.empty()) << "its page was tapped in the last second";
  // Coins still waiting in DelayRewardManager are his already, so they are added to Gems here;
  // after the last Kill() Gems alone must hold the sum.
  const int parked = rewards::DelayRewardManager::Instance().PendingCount(rewards::ItemType::Coin);
  EXPECT_EQ(user().Gems + parked, expected);
  Wait(1);
  PressBack();
  Wait(4);
  EXPECT_TRUE(Comes([&] { return !contest.IsSettling() && !contest.IsRunning(); }));
  Kill();
  for (int i = 0; i < 5; ++i) Check();
  EXPECT_EQ(user().Gems, expected);
  EXPECT_FALSE(UICtrlNewTeamGVGSettle::UICtrl());
}

}  // namespace
