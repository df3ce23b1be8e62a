// The events of teams together: four weeks of a player with ten levels a day, among simulated ones.
#include "events/teamcontest/TeamContestWindows.h"
#include "events/teamduel/JackpotManager.h"
#include "events/teamgoal/TeamGoalWindows.h"
#include "level/windows/EventPanels.h"
#include "rewards/RewardManager.h"
#include "support/Content.h"
#include "support/TeamEvents.h"
#include "support/Topics.h"

namespace {

using namespace events;
using core::DateTime;

// Plays 28 simulated days and checks after each that the player's coins have grown by exactly what
// the events handed out. The day's number picks one of three team events. Ten levels are won in
// it, its rewards are taken and their coins are added to earned, and then the clock moves on by a
// day. When an event's stretch of days is over, EndRound waits for the round to settle and books
// its prizes before the coins are compared.
struct TeamEventsTest : tests::TeamEvents {
  tests::Topics topics{tests::ReadContent("settings/RemoteTopics.json")};
  TeamGVEActivityManager& goal = TeamGVEActivityManager::Instance();
  NewTeamGVGManager& contest = NewTeamGVGManager::Instance();
  JackpotManager& duel = JackpotManager::Instance();
  int earned = 0;  // coins that the tables promise

  TeamEventsTest()
      : TeamEvents(
            {"TeamGVERewardTable", "TeamGVGRewardTable", "JackpotPoolStageTable", "JackpotRewardTable"}) {
    server.Tell(engine::Json::Object{{"people", true}});
    Begin(DateTime(2026, 3, 9, 1));  // a Monday
  }
  void Earn(const rewards::RewardList& rewards) {
    for (const rewards::RewardData& reward : rewards) earned += reward.IsCoin() ? reward.rewardNum : 0;
  }
  template <class Event>
  void EndRound(Event& event) {
    // ASSERT_TRUE leaves only EndRound when it fails; the test that called it goes on with its
    // next line.
    ASSERT_TRUE(Comes([&] { return event.Round().IsSettled(); }));
    Earn(event.Round().result.All());
    CloseLastPage(event);
  }
};

TEST_F(TeamEventsTest, InFourWeeksOneIsAlwaysOpenAndPaysWhatTheTablesPromise) {
  const int coins = user().Gems;
  std::vector<int> places;
  for (int day = 0; day < 28; ++day) {
    // Day 8 is the second of its week (8 % 7 = 1), so goal; day 10 gives 3 and 10 / 7 = 1, so
    // duel; day 17 gives 3 in week 2, so contest.
    const bool isGoal = day % 7 < 3, isDuel = !isGoal && day / 7 == 1;
    ASSERT_TRUE(Comes([&] {  // and wins count
      return isGoal ? goal.IsValidForBuff() : isDuel ? duel.IsValidForBuff() : contest.IsValidForBuff();
    })) << day;
    EXPECT_EQ(goal.IsRunning() + contest.IsRunning() + duel.IsRunning(), 1) << day;
    const auto& stakes = level::EventPanelList::All();
    EXPECT_EQ(stakes.AtStake(level::SaveDialogTypeEnum::GVE).has_value(), isGoal) << day;
    EXPECT_EQ(stakes.AtStake(level::SaveDialogTypeEnum::GVG).has_value(), !isGoal && !isDuel) << day;
    if (isGoal) {
      Win(goal, 10);
      Settle();
      for (int chest = 1; chest <= TeamGVEActivityManager::kGoals; ++chest) {
        if (goal.StatusOf(chest) != GoalStatus::Unclaimed) continue;
        Earn(rewards::RewardManager::Instance().GetRewardBundle(goal.ChestOf(chest)));
        goal.Claim(chest);
      }
    } else if (isDuel) {
      Win(duel, 10);
      for (const auto& step : duel.TakeWay().steps) Earn(step.given);
    } else {
      Win(contest, 10);
      for (const auto& box : contest.TakeWay().boxes) Earn(box.given);
    }
    Settle();
    Pass(24);
    if (day % 7 == 2) EndRound(goal);
    if (day % 7 == 6 && isDuel) EndRound(duel);
    if (day % 7 == 6 && !isDuel) {
      EndRound(contest);
      places.push_back(contest.Round().settled);
    }
    // Both sides count from the start, so a coin missing on one day shows on later days too.
    EXPECT_EQ(user().Gems, coins + earned) << day;
  }
  EXPECT_EQ(places.size(), 3u);
  EXPECT_EQ(places.back(), places.front() + 3) << "each round was settled";
}

}  // namespace
