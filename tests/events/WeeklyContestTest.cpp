// The weekly contest: weeks alone and with others, whose rivals play by their plans, and prizes that are paid once.

#include "core/utils/Random.h"
#include "events/weeklycontest/WeeklyContestRobots.h"
#include "events/weeklycontest/WeeklyContestWindows.h"
#include "home/HomepageManager.h"
#include "net/GameServer.h"
#include "net/GameServerManager.h"
#include "support/Comes.h"
#include "support/Server.h"
#include "support/TimedEvents.h"
#include "ui/widgets/lists/GUIInfiniteScrollViewCompanions.h"

namespace {

using namespace events;
using app::ENState;
using core::DateTime;

// Begins half an hour into a Monday with the player at level 24. Tests that want a contest raise
// him to 25 before Begin, and may move the clock as well.
struct WeeklyContestTest : tests::TimedEvents {
  WeeklyContestActivityManager& contest = WeeklyContestActivityManager::Instance();
  WeeklyContestData& data = WeeklyContestData::Instance();

  WeeklyContestTest()
      : TimedEvents({"WeeklyContestRobotTable", "RobotHeadIconTable", "HeadIconChooseTable"}) {
    user().MaxLevel = 24;
    user().FixAppTime(DateTime(2026, 5, 4, 0, 30));  // a Monday
    home::HomepageManager::Instance().SetCurTabTag(home::EnTabTag::enLeaderBoard);
  }
  // Leaves the game in the state of playing a level, so a test that wants a window or the end of
  // the week has to go back to the main state.
  void Win(int levels) {
    GoTo(ENState::enGamePlay);
    for (int i = 0; i < levels; ++i) contest.OnLevelEnds(LevelEnd::Won);
  }
  // Counts in hours and checks once at the end, however many hours have passed.
  void Pass(int hours) {
    user().FixAppTime(user().AppTime.Get().AddSeconds(hours * 3600));
    Check();
  }
  // Passes a day, so it ends the week only when called on its last day. Then it closes whatever
  // the settlement shows, by its button or else with back. The limit of 30 rounds keeps a window
  // that won't close from hanging the test.
  void EndWeek() {
    GoTo(ENState::enMain);
    Pass(24);
    for (int i = 0; i < 30 && contest.IsSettling(); ++i) {
      Wait(3);
      if (IsShown("NormalBtn")) {
        Click("NormalBtn");
      } else {
        PressBack();
      }
    }
  }
};

TEST_F(WeeklyContestTest, TenAreThereAndTheBestOfTheWeekIsPaidOnce) {
  user().MaxLevel = 25;
  Begin();
  Check();
  ASSERT_TRUE(contest.IsOpen());
  ASSERT_EQ(contest.GetRankList().size(), 10u);
  EXPECT_GE(contest.GetSelfRank(), 2) << "in the midst of the others";
  // Six days from Monday 00:30 lead to Sunday 00:30, and the day in EndWeek to the next Monday.
  // With 360 wins he is surely first.
  for (int day = 0; day < 6; ++day) {
    Win(60);
    Pass(24);
  }
  EXPECT_EQ(contest.GetSelfRank(), 1);
  const int coins = user().Gems;
  EndWeek();
  EXPECT_EQ(user().Gems, coins + 1000);
  for (int i = 0; i < 3; ++i) Check();
  EXPECT_EQ(data.gear, 3) << "two stronger";
  EXPECT_TRUE(contest.IsOpen()) << "the next week";
  EXPECT_EQ(contest.GetRankList().front().score, 0);
}

TEST_F(WeeklyContestTest, APrizeWhoseWindowIsStillOpenIsntPaidOnAnotherPhone) {
  user().MaxLevel = 25;
  Begin();
  Check();
  Win(400);
  GoTo(ENState::enMain);
  const int coins = user().Gems;
  Pass(7 * 24);
  // Stops as soon as the prize counts as taken, while its window may still be open. The phone is
  // changed at that point, and the second one must not pay the 1000 again.
  for (int i = 0; i < 10 && !data.isPrizeTaken; ++i) PressBack(), Wait(3);
  ASSERT_TRUE(data.isPrizeTaken);
  ChangePhone();
  EndWeek();
  EXPECT_EQ(user().Gems, coins + 1000);
}

TEST_F(WeeklyContestTest, WhoHasOvertakenOthersClimbsPastThem) {
  user().MaxLevel = 25;
  Begin();
  Check();
  const int first = contest.GetSelfRank();
  // Makes the present place the last one seen, so every climb below is measured from here.
  contest.OnListSeen();
  while (contest.GetSelfRank() == first) Win(1);
  EXPECT_NE(contest.Overtaken(), "");
  UICtrlBuffBannerWeeklyContest::OpenUI();  // it tells, and the list still has to show it
  Wait(1);
  GoTo(ENState::enMain);
  // A smaller rank is a higher place. The banner has told of the climb but must leave the last
  // seen place as it is, or the list would have nothing to show.
  ASSERT_GT(contest.GetLastSelfRank(), contest.GetSelfRank());
  auto* page = UICtrlTabLeaderBoard_WeeklyContest::OpenUI();
  ASSERT_TRUE(page);
  Wait(1);
  EXPECT_TRUE(page->View()->List->IsClimbing());
  Wait(4);
  EXPECT_FALSE(page->View()->List->IsClimbing());
  // The climb on the page is what brings the last seen place up to date.
  EXPECT_EQ(contest.GetLastSelfRank(), contest.GetSelfRank());
}

TEST_F(WeeklyContestTest, OnlyWhoStandsHigherThanHeHasSeenIsCalledToTheList) {
  user().MaxLevel = 25;
  Begin();
  Check();
  contest.OnListSeen();
  const int first = contest.GetSelfRank();
  // As if he had last seen himself first. He then gains places, but none above that one, so he
  // isn't called. With his real former place put back, the same standing counts as a climb.
  data.selfRankData->rankData->lastRank = 1;  // he led, and has fallen overnight
  while (contest.GetSelfRank() == first) Win(1);
  EXPECT_FALSE(contest.HasClimbed());
  data.selfRankData->rankData->lastRank = first;
  Win(1);
  EXPECT_TRUE(contest.HasClimbed());
}

TEST_F(WeeklyContestTest, ANewListComesInRowByRowOnce) {
  user().MaxLevel = 25;
  Begin();
  Check();
  auto* page = UICtrlTabLeaderBoard_WeeklyContest::OpenUI();
  const ui::RankedList& list = *page->View()->List;
  Wait(0.7f);
  ASSERT_FALSE(list.Items().empty());
  const engine::RectTransform& last = *list.Items().back()->Rect();
  // Further right than its own width, so it is still out of sight after 0.7 seconds while the rows
  // come in.
  EXPECT_GT(last.GetAnchoredPosition().x, last.Size().x) << "it is the last to come";
  // The list stops being new once the rows begin to come in, not when they are done, so leaving
  // early doesn't play it again.
  EXPECT_FALSE(contest.IsListNew()) << "also for who leaves now";
  Wait(2.5f);
  EXPECT_EQ(last.GetAnchoredPosition().x, 0);
  page->Show();
  Wait(0.7f);
  EXPECT_FALSE(list.ItemAnim->IsPlaying());
}

TEST_F(WeeklyContestTest, WhoIsInSightBelowThePrizesSeesThemToo) {
  user().MaxLevel = 25;
  Begin();
  Check();
  while (contest.GetSelfRank() > 6) Win(1);
  GoTo(ENState::enMain);
  auto* page = UICtrlTabLeaderBoard_WeeklyContest::OpenUI();
  Wait(5);
  // Places count from 1 and rows from 0. Both the first row and his own must be visible at the
  // same time.
  for (const int place : {1, contest.GetSelfRank()})
    EXPECT_TRUE(page->View()->List->IsItemInViewport(place - 1)) << place;
}

TEST_F(WeeklyContestTest, AWonLevelShowsAllTenOpenedAtThePlayer) {
  user().MaxLevel = 25;
  Begin();
  Check();
  Win(30);
  auto* banner = UICtrlBuffBannerWeeklyContest::OpenUI();
  ASSERT_TRUE(banner);
  Wait(0.5f);
  ui::RankedList& list = *banner->View()->List;
  EXPECT_EQ(list.ItemDataCount(), 10);
  EXPECT_TRUE(list.IsItemInViewport(contest.GetSelfRank() - 1));
}

// Many weeks of a player with ten levels a day: he is on the podium now and then.
TEST_F(WeeklyContestTest, RivalsPlayLikeThePlayer) {
  // A fixed seed makes the random plans the same in each run, so the limits at the end can't fail
  // by chance.
  core::Utils::SeedRandom(3);
  int podium = 0, gear = 1;
  constexpr int kWeeks = 200, kLevels = 70;
  for (int week = 0; week < kWeeks; ++week) {
    int better = 0;
    for (int i = 0; i < 9; ++i) {
      // Nine rivals: one each of A to D, and E for the remaining five.
      constexpr std::string_view kTypes[] = {"A", "B", "C", "D", "E"};
      constexpr int kWeek = 7 * 86400;
      WeeklyContestRobotRankData robot;
      ASSERT_TRUE(WeeklyContestRobots::Plan(robot, kTypes[std::min(i, 4)], gear, 1, kLevels, 1000));
      int before = 0;
      for (int hour = 0; hour <= 24 * 7; ++hour) {
        // Tells the robot how many wins the player has by that hour, spread evenly over the week:
        // 35 of 70 at hour 84. Scores may only grow from one hour to the next.
        WeeklyContestRobots::Play(robot, 1000 + hour * 3600, 1000 + kWeek, kLevels * hour / 168);
        ASSERT_GE(robot.rankData->score, before);
        before = robot.rankData->score;
      }
      EXPECT_EQ(robot.runningStageData->stageType, None) << "the week is over";
      // A rival with as many wins counts as better, so ties go against the player.
      better += robot.rankData->score >= kLevels;
    }
    const int place = better + 1;
    podium += place <= 3;
    // First place raises the gear by 2, second by 1, third keeps it, and any other lowers it by 1,
    // within 0 and 4. This feedback holds the podium share between the limits below: more than 50
    // and fewer than 120 of 200 weeks.
    gear = std::clamp(gear + (place <= 3 ? 3 - place : -1), 0, 4);
  }
  EXPECT_GT(podium, kWeeks / 4);
  EXPECT_LT(podium, kWeeks * 3 / 5);
}

TEST_F(WeeklyContestTest, WhoComesLateOnlyCountsThatWeek) {
  user().MaxLevel = 25;
  // Wednesday noon is too late to join. The wins of that week are still counted as levels, and on
  // the next Monday the contest opens.
  user().FixAppTime(DateTime(2026, 5, 6, 12));
  Begin();
  Check();
  EXPECT_FALSE(contest.IsOpen());
  Win(5);
  EXPECT_EQ(data.analysisData->durationLevelNum, 5);
  GoTo(ENState::enMain);
  user().FixAppTime(DateTime(2026, 5, 11, 1));
  for (int i = 0; i < 4; ++i) Check();
  EXPECT_TRUE(contest.IsOpen());
}

// The server was there and never answered: nobody begins the next week with a place.
TEST_F(WeeklyContestTest, AWeekThatCouldNotBeJoinedLeavesNothingBehind) {
  data.gear = 2;
  auto& best = data.selfRankData->rankHistory.Add();
  best.rank = 2;
  data.Settle();
  EXPECT_EQ(data.gear, 2);
  EXPECT_EQ(contest.GetBestRank(), 2);
}

TEST_F(WeeklyContestTest, AWinCountsForItsWeekThoughNoRoundHasBegunThere) {
  user().MaxLevel = 25;
  data.analysisData->totalJoinNum = 1;
  // A reference, so the checks below read the score as it is then, across the change of weeks.
  const auto& score = data.selfRankData->rankData->score;
  {
    const tests::SilentServer server;  // which names no others
    Begin();
    Check();
    Win(3);
  }
  GoTo(ENState::enMain);
  user().FixAppTime(DateTime(2026, 5, 11, 1));
  for (int i = 0; i < 4; ++i) Check();
  ASSERT_TRUE(contest.IsOpen());
  EXPECT_EQ(score, 0) << "those belong to the week before";
  // Wins late on Sunday come after the round has ended, while the next hasn't begun. They must be
  // in the score once the new one opens, unlike the three from the week that was never joined.
  user().FixAppTime(DateTime(2026, 5, 17, 23, 30));
  Win(3);
  EndWeek();
  for (int i = 0; i < 4; ++i) Check();
  EXPECT_EQ(score, 3) << "the last hour of Sunday belongs to the new week";
}

// He plays on without a connection, or his date is ahead: the others stand still, and so does he.
TEST_F(WeeklyContestTest, AfterTheRoundsEndAWinChangesNoPlace) {
  user().MaxLevel = 25;
  Begin();
  Check();
  Win(2);
  // Joins the scores in the order of the list, so a changed order shows as well as a changed
  // number.
  const auto scores = [this] {
    std::string all;
    for (const auto& row : contest.GetRankList()) all += std::to_string(row.score) + " ";
    return all;
  };
  const std::string before = scores();
  const tests::SilentServer server;
  // The date is past the end of the round but not confirmed, and the server says nothing. So the
  // contest stays ON instead of settling, and even 50 wins must leave the list as it was.
  user().AppTimeIsValid = false;
  user().AppTime = DateTime(2026, 5, 12, 12);
  for (int i = 0; i < 3; ++i) Check();
  ASSERT_EQ(contest.State(), activities::ActivityState::ON);
  Win(50);
  EXPECT_EQ(scores(), before);
}

// Whoever the server names takes part, and robots where nobody else does.
struct WeeklyContestWithOthersTest : WeeklyContestTest {
  tests::Server server;
  WeeklyContestWithOthersTest() {
    net::GameServerManager::Instance();
    server.Rows("insert into sessions values('one', 'P1')");
    server.Rows("insert into players(uid, name, level) values('P1', 'Ann', 30)");
    user().QNServer_UserID = "P1";
    user().Token = "one";
    user().MaxLevel = 25;
    server.SetTime(DateTime(2026, 5, 5, 12));
    data.analysisData->totalJoinNum = 1;  // he takes part whatever the day is
  }
  // The server connection is shared by the whole process, so it is closed here, before the next
  // test sets up its own.
  ~WeeklyContestWithOthersTest() override { net::GameServer::Instance().OnAppQuit(); }
  // Keeps updating the connection while it waits, since answers are only taken in through
  // OnUpdate.
  template <class Condition>
  static bool Comes(Condition condition) {
    return tests::Comes(condition, [] { net::GameServer::Instance().OnUpdate(); });
  }
};

TEST_F(WeeklyContestWithOthersTest, NineOfThemAtMost) {
  ASSERT_TRUE(Comes(&net::GameServer::IsConnected));
  for (const int others : {5, 12}) {
    server.Rows("delete from weekly");
    // Puts in the player and the others, each for the server's present round and the one after it.
    for (int i = 0; i <= others; ++i) {
      const std::string id = i == 0 ? "P1" : "P" + std::to_string(i + 10);
      server.Rows("insert or ignore into players(uid, name, level) values('" + id + "', 'Bob', 40)");
      for (const int week : {0, 1})
        server.Rows("insert into weekly select '" + id + "', " + std::to_string(week) +
                    " + round, 1, 3, 5 from (select cast((now() - 1704067200) / 604800 as int) + 1 round)");
    }
    // Lets the second pass ask again; otherwise it would keep the others of the first.
    data.serverPlayerRequested = false;
    if (others == 5) server.Next("10147", "fail");  // it is asked again
    Begin();
    EXPECT_TRUE(Comes([&] {
      Check();
      return contest.IsOpen();
    })) << others;
    // Five others are all taken, of twelve only nine. Robots fill the rest, so with five others
    // there are four of them, and the list has ten either way.
    EXPECT_EQ(data.playersRankData.Count(), std::min(others, 9));
    EXPECT_EQ(contest.GetRankList().size(), 10u);
  }
}

// His phone heard of the win when he made it, the server when he was back in the net.
TEST_F(WeeklyContestWithOthersTest, FriendsWithAsManyWinsSeeTheSameOneAhead) {
  ASSERT_TRUE(Comes(&net::GameServer::IsConnected));
  server.Rows("insert into players(uid, name, level) values('P2', 'Bob', 40)");
  for (const char* row : {"'P1', round, 1, 3, 900", "'P2', round, 1, 3, 800"})
    server.Rows(std::string("insert into weekly select ") + row +
                " from (select cast((now() - 1704067200) / 604800 as int) + 1 round)");
  Begin();
  ASSERT_TRUE(Comes([&] {
    Check();
    return contest.IsOpen();
  }));
  server.Rows("update weekly set score=13 where uid='P2'");
  // Cuts the connection, so the new score can only arrive after the phone has connected again.
  net::GameServer::Instance().OnAppQuit();
  Check();
  const auto hasClimbed = [&] { return data.playersRankData[0].rankData->score == 13; };
  EXPECT_TRUE(Comes([&] { return Check(), hasClimbed(); })) << "as soon as it is connected again";
  server.Rows("update weekly set score=3 where uid='P2'");
  auto& own = data.selfRankData->rankData;
  own->score = 3;
  // The phone has him at 3 wins since 700, the server since 900, and his friend since 800. By the
  // phone's time he would lead, by the server's the friend does.
  own->lastUpdateTime = 700;
  GoTo(ENState::enMain);
  // Half an hour past the end of the round, when the final standing has to be asked for once more.
  user().FixAppTime(user().AppTime.Get().AddSeconds(contest.RemainTime() + 1800));
  ASSERT_TRUE(Comes([&] {
    Check();
    return own->lastUpdateTime > 700;
  })) << "it asks once more before the podium comes";
  const auto& friendOfHis = data.playersRankData[0].rankData;
  EXPECT_EQ(friendOfHis->score, own->score);
  // With equal scores the earlier time is ahead, 800 before 900, so the friend stands one place
  // higher. Both phones agree only because the server's time replaced his own.
  EXPECT_EQ(friendOfHis->rank + 1, own->rank);
}

}  // namespace
