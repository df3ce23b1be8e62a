// The events of teams together: four weeks of a player with ten levels a day, among simulated ones.
#include "events/teamcontest/TeamContestWindows.h"
#include "events/teamgoal/TeamGoalWindows.h"
#include "rewards/RewardManager.h"
#include "support/TeamEvents.h"

namespace {

using namespace events;
using core::DateTime;

struct TeamEventsTest : tests::TeamEvents {
  TeamGVEActivityManager& goal = TeamGVEActivityManager::Instance();
  NewTeamGVGManager& contest = NewTeamGVGManager::Instance();
  int earned = 0;  // coins that the tables promise

  TeamEventsTest() : TeamEvents({"TeamGVERewardTable", "TeamGVGRewardTable"}) {
    server.Tell(engine::Json::Object{{"people", true}});
    Begin(DateTime(2026, 3, 9, 1));  // a Monday
  }
  void Earn(const std::vector<int>& bundles) {
    for (int bundle : bundles) {
      for (const rewards::RewardData& reward : rewards::RewardManager::Instance().GetRewardBundle(bundle))
        earned += reward.IsCoin() ? reward.rewardNum : 0;
    }
  }
  template <class Event>
  void EndRound(Event& event) {
    ASSERT_TRUE(Comes([&] { return event.Round().IsSettled(); }));
    Earn(event.Round().result.prizes);
    for (int i = 0; i < 20 && event.IsSettling(); ++i) {
      Wait(1);
      PressBack();
      Wait(3);
      if (IsShown("NormalBtn")) Click("NormalBtn");  // takes a gift
      Check();
    }
    EXPECT_FALSE(event.IsSettling());
  }
};

TEST_F(TeamEventsTest, InFourWeeksEachOpensOnceAWeekAndPaysWhatTheTablesPromise) {
  const int coins = user().Gems;
  std::vector<int> places;
  for (int day = 0; day < 28; ++day) {
    const bool isGoal = day % 7 < 3;
    ASSERT_TRUE(Comes([&] { return isGoal ? goal.IsJoined() : contest.IsJoined(); })) << day;
    EXPECT_NE(goal.IsRunning(), contest.IsRunning()) << day;
    if (isGoal) {
      Win(goal, 10);
      Settle();
      for (int chest = 1; chest <= TeamGVEActivityManager::kGoals; ++chest) {
        if (goal.StatusOf(chest) != GoalStatus::Unclaimed) continue;
        Earn({goal.ChestOf(chest)});
        goal.Claim(chest);
      }
    } else {
      Win(contest, 10);
      const GvgWay way = contest.TakeWay();
      for (const auto& box : way.boxes) {
        for (const rewards::RewardData& reward : box.given) earned += reward.IsCoin() ? reward.rewardNum : 0;
      }
    }
    Settle();
    Pass(24);
    if (day % 7 == 2) EndRound(goal);
    if (day % 7 == 6) {
      EndRound(contest);
      places.push_back(contest.Round().settled);
    }
    EXPECT_EQ(user().Gems, coins + earned) << day;
  }
  EXPECT_EQ(places.size(), 4u);
  EXPECT_EQ(places.back(), places.front() + 3) << "each round was settled";
}

}  // namespace
