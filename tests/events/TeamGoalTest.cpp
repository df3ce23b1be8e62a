// The team's goal: every win counts once, and every chest is paid once, whatever becomes of answers, runs and teams.
#include "events/teamgoal/TeamGoalWindows.h"

#include "net/GameServer.h"
#include "rewards/RewardManager.h"
#include "rewards/ui/GUIItemNum.h"
#include "rewards/ui/RewardWindows.h"
#include "support/TeamEvents.h"

namespace {

using namespace events;
using core::DateTime;

// Plays rounds of the team's goal through TeamGVEActivityManager and a simulated server. The
// scores of all members add up, the sum unlocks chests at fixed marks, Claim() asks the server for
// one of them, and the end pays those still shut together with the prize for his place. The
// fixture starts a round and waits until he has joined; wins are then awaited in Progress(), which
// holds the server's count. Coins noted beforehand and compared afterwards show whether something
// was paid twice or not at all.
struct TeamGoalTest : tests::TeamEvents {
  TeamGVEActivityManager& goal = TeamGVEActivityManager::Instance();
  M3UnionGVEInfo& data = M3UnionGVEInfo::Instance();

  TeamGoalTest() : TeamEvents({"TeamGVERewardTable"}) {
    Begin(DateTime(2026, 3, 9, 1));  // a Monday
    Join();
  }
  void Join() {
    ASSERT_TRUE(Comes([&] { return goal.IsJoined(); }));
    Settle();
  }
  static int CoinsOf(std::initializer_list<int> bundles) {
    int coins = 0;
    for (int bundle : bundles) {
      for (const rewards::RewardData& reward : rewards::RewardManager::Instance().GetRewardBundle(bundle))
        coins += reward.IsCoin() ? reward.rewardNum : 0;
    }
    return coins;
  }
  // What the player's mate has done, who isn't simulated.
  void LetMateScore(int score) { LetScore("P2", score); }
  // Writes the whole score of a member of T1 for the running round, then has the phone fetch it.
  void LetScore(const std::string& who, int score) {
    const std::string round = std::to_string(goal.Round().number);
    server.Rows("insert or replace into team_scores values('gve_treasure', " + round + ", '" + who +
                "', 'T1', " + std::to_string(score) + ", " + std::to_string(score) + ", now())");
    goal.Refresh();
    Settle();
  }
};

TEST_F(TeamGoalTest, AChestIsPaidOnceWhateverBecomesOfTheAnswer) {
  Win(goal, 3);
  ASSERT_TRUE(Comes([&] { return goal.Progress().clan_score == 3; }));
  EXPECT_EQ(goal.RedPointCount(), 0);
  // 3 and 60 make 63, which passes 15 and 45 but not 90.
  LetMateScore(60);
  ASSERT_EQ(goal.RedPointCount(), 2) << "marks are 15, 45 and 90";

  int coins = user().Gems;
  for (const char* fault : {"lost", "twice"}) {
    const int chest = goal.StatusOf(1) == GoalStatus::Unclaimed ? 1 : 2;
    server.Next("10045", fault);
    goal.Claim(chest);
    // The second call is an impatient tap: it must not be paid, whether the first answer is lost
    // or comes twice.
    goal.Claim(chest);
    ASSERT_TRUE(Comes([&] { return user().Gems > coins; })) << fault;
    Kill();
    Settle();
    coins += CoinsOf({goal.ChestOf(chest)});
    EXPECT_EQ(user().Gems, coins) << fault;
  }
  EXPECT_EQ(goal.RedPointCount(), 0);
  EXPECT_EQ(goal.StatusOf(3), GoalStatus::Locked);
}

TEST_F(TeamGoalTest, ARefusalLeavesTheKnownGoalsAlone) {
  const std::vector<int> marks = goal.Marks();
  ASSERT_FALSE(marks.empty());
  JoinTeam("");
  // A refusal changes nothing that could be waited for, so the test counts requests to know that
  // this one was sent.
  const int asked = server.Asked("10042");
  server.Next("10042", "answer", {{"answer", R"({"code": 404, "data": {}})"}});
  JoinTeam("T2");
  ASSERT_TRUE(Comes([&] { return server.Asked("10042") > asked; }));
  Settle();
  EXPECT_FALSE(goal.IsJoined());
  EXPECT_EQ(goal.Marks(), marks);
}

TEST_F(TeamGoalTest, TheBarMovesOnBeforeThePlayersEyesWhateverIsHeardMeanwhile) {
  Win(goal, 12);
  ASSERT_TRUE(Comes([&] { return goal.Progress().clan_score == 12; }));
  UICtrlTeamGVEInfo::OpenUI();
  const ui::ProgressBar& bar = *UICtrlTeamGVEInfo::UICtrl()->View()->Track->Bar;
  ASSERT_TRUE(Comes([&] { return bar.Value() > 0; }));
  // News of the team arrives while the bar is moving; if that made it jump to its end, it would
  // stand at 0.8 at once.
  core::EventDispatcher::Notify(activities::event::OnTeamEventChanged, goal.Def.ActivityID);
  EXPECT_LT(bar.Value(), 0.5f);
  EXPECT_TRUE(Comes([&] { return bar.Value() > 0.79f; })) << "12 of 15";
  UICtrlTeamGVEInfo::CloseUI();
}

TEST_F(TeamGoalTest, WhatWasInAChestIsSeenOnce) {
  UICtrlTeamGVEInfo::OpenUI();
  // Banner and page are both open when the reward is announced, so the number may appear once and
  // not once for each.
  UICtrlGVETeamBanner::OpenChildUI(&UICtrlTeamGVEInfo::UICtrl()->View()->GetNode());
  Wait(1);
  const auto seen = [] { return engine::Scene::All<rewards::GUIItemNum>().size(); };
  const size_t before = seen();
  core::EventDispatcher::Notify(events::event::OnCliamRewardSuccess, 1,
                                rewards::RewardList{{rewards::BoostProductId::Coin, 10}});
  Wait(0.8f);
  EXPECT_EQ(seen(), before + 1);
  UICtrlTeamGVEInfo::CloseUI();
}

TEST_F(TeamGoalTest, WhoLeavesThePageBeforeTheAnswerSeesAtHomeWhatWasInTheChest) {
  Win(goal, 20);
  ASSERT_TRUE(Comes([&] { return goal.RedPointCount() == 1; }));
  UICtrlTeamGVEPoints::CloseUI();      // it has come by itself
  UICtrlTeamGVEInstruction::OpenUI();  // as the team's page, which is only hidden behind home's
  UICtrlGVETeamBanner::OpenChildUI(&UICtrlTeamGVEInstruction::UICtrl()->View()->GetNode());
  UICtrlTeamGVEInstruction::UICtrl()->HideUI();
  UICtrlTeamGVEInfo::OpenUI();
  Wait(1);
  server.Next("10045", "", {{"wait", 1}});
  UICtrlTeamGVEInfo::UICtrl()->View()->Track->Chests[0]->Box->BoxBtn->Click();
  UICtrlTeamGVEInfo::CloseUI();
  EXPECT_TRUE(Comes([] { return rewards::UICtrlCommonReward::UICtrl() != nullptr; }));
}

// Killed at each step of settling, and after it: all chests that were still shut, and the prize of the first place.
TEST_F(TeamGoalTest, WhatWasEarnedComesOutOnceAtTheEnd) {
  Win(goal, 20);
  ASSERT_TRUE(Comes([&] { return goal.Progress().clan_score == 20; }));
  LetMateScore(10);
  // 20 and 10 make 30, enough for the first chest (15) and not for the second (45). Bundle 674 is
  // the prize of the first place.
  const int coins = user().Gems, expected = coins + CoinsOf({674, goal.ChestOf(1)});
  Pass(3 * 24);
  for (int steps = 0; steps < 200; steps += 25) {
    Check();
    for (int i = 0; i < steps; ++i) net::GameServer::Instance().OnUpdate(), Step();
    Kill();
    // Either all or nothing: a kill must never leave him with the chest and not the prize.
    EXPECT_TRUE(user().Gems == coins || user().Gems == expected) << steps;
  }
  CloseLastPage(goal);
  EXPECT_EQ(user().Gems, expected);
  server.SetTime(
      DateTime(2026, 3, 9, 3));  // the clock is set back: the round that was paid isn't opened again
  for (int i = 0; i < 30; ++i) Check();
  EXPECT_FALSE(goal.IsJoined());
  server.SetTime(DateTime(2026, 3, 16, 1));
  Join();
  EXPECT_EQ(goal.Total(), 0);
  EXPECT_EQ(user().Gems, expected);
}

// Whether or not another team has taken him since.
struct RemovedFromTeamTest : TeamGoalTest, testing::WithParamInterface<const char*> {};
INSTANTIATE_TEST_SUITE_P(After, RemovedFromTeamTest, testing::Values("", "T2"));
TEST_P(RemovedFromTeamTest, HasWhatHeHadEarnedByTheEnd) {
  Win(goal, 20);
  ASSERT_TRUE(Comes([&] { return goal.Progress().clan_score == 20; }));
  LetMateScore(10);
  const int coins = user().Gems, expected = coins + CoinsOf({674, goal.ChestOf(1)});
  // He left 60 seconds after the end, so his share of T1's round stands even though he is out of
  // the team when it is settled.
  server.Rows("insert into departures values('P1', 'T1', " + std::to_string(goal.Round().end + 60) + ")");
  Pass(3 * 24);
  JoinTeam(GetParam());
  CloseLastPage(goal);
  EXPECT_EQ(user().Gems, expected);
}

TEST_F(TeamGoalTest, WhoWasRemovedBeforeTheEndHasNothing) {
  Win(goal, 20);
  ASSERT_TRUE(Comes([&] { return goal.Progress().clan_score == 20; }));
  const int coins = user().Gems;
  Pass(3 * 24);
  // Unlike in the test above, no row is put into departures to say that he was still in T1 at the
  // end, so chest and prize are both lost.
  JoinTeam("T2");
  EXPECT_TRUE(Comes([&] { return !goal.IsSettling() && goal.State() != ActivityState::ON; }));
  EXPECT_EQ(user().Gems, coins);
}

// It claimed a chest, and won his first levels, but ended before it could keep that or bring it to the cloud.
TEST_F(TeamGoalTest, WhatOnlyTheServerHeardOfAPhoneIsPaidOnTheOther) {
  LetScore("P1", 20);
  // 50 points in all pass 15 and 45. The mate has more than he does, which makes his place prize
  // 675 and not 674.
  LetScore("P2", 30);
  goal.Claim(1);
  Settle();
  // The server has his claim of chest 2, though no phone has paid it. The end must pay it all the
  // same; chest 1 was claimed before the coins are counted.
  server.Rows("insert into goal_claims values(" + std::to_string(goal.Round().number) + ", 'P1', 2)");
  user().UnionGVESelfProgress = 0;
  const int coins = user().Gems, expected = coins + CoinsOf({675, goal.ChestOf(2)});
  Pass(3 * 24);
  server.Next("10044", "fail");
  ChangePhone();
  CloseLastPage(goal);
  EXPECT_EQ(user().Gems, expected);
}

TEST_F(TeamGoalTest, AChestRestsFromTheTapUntilTheServerRefuses) {
  Win(goal, 20);
  ASSERT_TRUE(Comes([&] { return goal.RedPointCount() == 1; }));
  UICtrlTeamGVEInfo::OpenUI();
  Wait(1);
  rewards::PrizeBox& chest = *UICtrlTeamGVEInfo::UICtrl()->View()->Track->Chests[0]->Box;
  EXPECT_EQ(chest.State(), rewards::PrizeBoxState::Ready);
  server.Next("10045", "answer", {{"answer", R"({"code": 404, "data": {}})"}});
  chest.BoxBtn->Click();
  // Shut in the same moment, before any answer, so a second tap finds nothing to open; the refusal
  // makes it ready again.
  EXPECT_EQ(chest.State(), rewards::PrizeBoxState::Shut);
  EXPECT_TRUE(Comes([&] { return chest.State() == rewards::PrizeBoxState::Ready; }));
  UICtrlTeamGVEInfo::CloseUI();
}

TEST_F(TeamGoalTest, WhicheverPhoneIsOpenedFirstPaysForTheEnd) {
  Win(goal, 20);
  ASSERT_TRUE(Comes([&] { return goal.Progress().clan_score == 20; }));
  EndsOnAnotherPhone(goal);
}

TEST_F(TeamGoalTest, EachChangeOfTeamsIsNoticedAndCountsForNobodyElse) {
  Win(goal, 5);
  ASSERT_TRUE(Comes([&] { return goal.Progress().clan_score == 5; }));
  // T1 is his first team, and only T2 bars him. He ends in T2, so neither his points nor the wins
  // made in between are worth coins at the end.
  for (const char* team : {"T2", "", "T2", "T1", "T2"}) {
    JoinTeam(team);
    EXPECT_EQ(goal.Total(), 0) << team;
    if (!*team) continue;
    Join();
    EXPECT_EQ(goal.IsBarred(), std::string(team) == "T2") << team;
    Win(goal, 1);
    Settle();
  }
  const int coins = user().Gems;
  Pass(3 * 24);
  EXPECT_TRUE(Comes([&] { return !goal.IsSettling() && goal.State() != ActivityState::ON; }));
  EXPECT_EQ(user().Gems, coins);
}

TEST_F(TeamGoalTest, WhoComesBackToHisTeamHasWhatHeBroughtIt) {
  Win(goal, 20);
  ASSERT_TRUE(Comes([&] { return goal.RedPointCount() == 1; }));
  JoinTeam("");
  EXPECT_EQ(goal.Total(), 0);
  JoinTeam("T1");
  Join();
  // His 20 are kept for T1 while he is away and come back with it, the unopened chest included.
  EXPECT_EQ(goal.Total(), 20);
  EXPECT_EQ(goal.RedPointCount(), 1);
}

}  // namespace
