// The brave rush: eight stand on a ring, and four, two and one are left.
#include "events/braverush/BraveRushManager.h"

#include <set>

#include "core/utils/Random.h"
#include "events/braverush/BraveRushWindows.h"
#include "events/braverush/UICtrlBraveRushMain.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/ui/RewardWindows.h"
#include "support/Content.h"
#include "support/Phone.h"
#include "support/RacePlayer.h"
#include "support/ReportsOf.h"
#include "support/TimedEvents.h"

namespace {

using namespace events;
using app::ENState;
using core::DateTime;

struct BraveRushTest : tests::TimedEvents {
  tests::Phone phone;
  BraveRushManager& rush = BraveRushManager::Instance();
  BraveRushData& data = BraveRushData::Instance();

  BraveRushTest() : TimedEvents({"GlobalConfigTable", "HeadIconChooseTable", "RobotHeadIconTable"}) {
    user().MaxLevel = 40;
    user().FixAppTime(DateTime(2026, 3, 30, 12));  // a Monday
    Begin();
  }

  void StartMatch() {
    ASSERT_TRUE(rush.Start([] {}));
  }
  // Each win reports the real data first and the temporary data after it, once per level.
  void WinLevels(int count) {
    for (int i = 0; i < count; ++i) {
      rush.SyncRealData();
      rush.SyncTempData();
    }
  }
  // Counts the rivals without the player. When four are left in the match and he is one of them,
  // this gives 3.
  int OthersLeft() {
    int left = 0;
    for (const BraveRushRobotInfo& robot : data.robotInfoList) left += !robot.isEliminated;
    return left;
  }
};

TEST_F(BraveRushTest, TheLastOneOnTheRingsWinsTheGoldenGift) {
  rush.Open("icon");
  Wait(1);
  ASSERT_TRUE(UICtrlBraveRushStart::UICtrl());
  Wait(1);
  ASSERT_TRUE(UICtrlBraveRushInstruction::UICtrl()) << "the first time it explains itself";
  UICtrlBraveRushInstruction::CloseUI();
  Wait(1);
  Click("PlayBtn");
  Wait(2);
  ASSERT_TRUE(UICtrlBraveRushMain::UICtrl());
  // The page is closed so that the result of the round has to open it again by itself.
  UICtrlBraveRushMain::CloseUI();
  Wait(1);

  // The first round pays nothing, the second 100 and the third 600, so the player's coins rise by
  // 700 in all.
  const int coins = user().Gems, prizes[] = {0, 100, 600};
  for (int round = 1, all = coins; round <= 3; ++round) {
    const tests::ReportsOf shown("BraveRush_Stage_Show");
    EXPECT_EQ(rush.Progress().stage, round);
    // Shifting halves the field for each round: 8, 4 and 2 players.
    EXPECT_EQ(rush.GetAliveCount(), 8 >> (round - 1));
    WinLevels(100);
    Pass(601);
    ASSERT_TRUE(UICtrlBraveRushMain::UICtrl());
    EXPECT_TRUE(rush.HasSurvived());
    if (round == 3) TapOnceThere("PlayBtn");  // else the page moves on by itself
    if (prizes[round - 1] > 0) TapOnceThere("NormalBtn");
    // Waits until the page has moved to the next round or, after the last, the event has closed,
    // but for 20 seconds at most.
    for (int second = 0; second < 20 && rush.Progress().stage == round && rush.IsOpen(); ++second) Wait(1);
    Wait(4);
    EXPECT_EQ(user().Gems, all += prizes[round - 1]);
    ASSERT_EQ(shown.told.size(), 1);
    // The page reports the round that it moves on to: 2 after the first and 3 after the second.
    // After the third there is no further one, so it is 3 again.
    EXPECT_EQ(shown.told[0].at("stage_id"), std::to_string(std::min(round + 1, 3)));
    if (round == 3) break;
    ASSERT_TRUE(UICtrlBraveRushMain::UICtrl()) << "the next round";
    UICtrlBraveRushMain::CloseUI();
    Wait(1);
  }
  EXPECT_FALSE(rush.IsOpen()) << "until the next day";
}

TEST_F(BraveRushTest, WhoFellInStaysOutAndTheGameMayEndMeanwhile) {
  StartMatch();
  WinLevels(100);
  GoTo(ENState::enGamePlay);
  Pass(601);
  EXPECT_EQ(OthersLeft(), 3) << "decided, though nothing was shown";
  // The scores of the four who fell are kept in list order. The loop below goes through the same
  // list and takes them off the front one by one, so each rival is compared with his own.
  std::vector<int> scores;
  for (const BraveRushRobotInfo& robot : data.robotInfoList)
    if (robot.isEliminated) scores.push_back(robot.score);
  StartAnew();
  EXPECT_EQ(OthersLeft(), 3);
  EXPECT_EQ(rush.RankingsOfResult().size(), 8u) << "as the page shows it";
  rush.TakeResult(false);
  // Shorter than a round, so nobody else falls and the list of scores fits.
  Pass(400);
  for (const BraveRushRobotInfo& robot : data.robotInfoList) {
    if (!robot.isEliminated) continue;
    EXPECT_EQ(robot.score, scores.front());
    scores.erase(scores.begin());
  }
  EXPECT_EQ(rush.Progress().stage, 2);
}

TEST_F(BraveRushTest, NothingIsDecidedBehindTheGiftForTheLastRound) {
  StartMatch();
  for (int round = 1; round <= 2; ++round) {
    WinLevels(100);
    Pass(601);
    ASSERT_TRUE(rush.HasSurvived());
    rush.TakeResult(false);
  }
  // The time of the final runs out while the gift of the second round is still on the screen. It
  // may be decided once that gift has been taken, otherwise its result would come up behind the
  // window.
  Pass(601);
  ASSERT_TRUE(rewards::UICtrlCommonReward::UICtrl());
  EXPECT_EQ(rush.Progress().step, RaceStep::Running) << "the final has run out meanwhile";
  TapOnceThere("NormalBtn");
  Wait(5);
  Check();
  EXPECT_EQ(rush.Progress().step, RaceStep::Decided);
}

TEST_F(BraveRushTest, WhoeverFellInMayBeginAnew) {
  StartMatch();
  WinLevels(100);
  Pass(601);
  rush.TakeResult(false);
  // Without points the player ranks behind his rivals and is out in the second round.
  data.playerScore = 0;
  Pass(601);
  EXPECT_FALSE(rush.HasSurvived());
  EXPECT_FALSE(rush.HasPrize());
  // The stage stays at the lost round until its result is taken. Then the match goes back to
  // waiting at stage 1.
  EXPECT_EQ(rush.Progress().stage, 2);
  rush.TakeResult(false);
  EXPECT_EQ(rush.Progress().step, RaceStep::Waiting);
  EXPECT_EQ(rush.Progress().stage, 1) << "of the next match";
  StartMatch();
  EXPECT_EQ(data.retryCount, 1);
  EXPECT_EQ(rush.GetAliveCount(), 8);
  EXPECT_EQ(rush.Progress().stage, 1);
}

TEST_F(BraveRushTest, WhoeverIsOvertakenLeavesHisSeat) {
  StartMatch();
  rush.PendingMatchEntryFromStart = false;
  rush.Open("icon");
  Wait(2);
  ASSERT_TRUE(UICtrlBraveRushMain::UICtrl());
  for (const int ahead : {0, 3}) {  // the first of the four who lead
    // Four of the seven rivals lead with 50 points, first those at 0 to 3 and then those at 3 to
    // 6. So three leaders are overtaken at once and have to make room.
    for (int i = 0; i < data.robotInfoList.Count(); ++i)
      data.robotInfoList[i].score = i < ahead || i >= ahead + 4 ? 1 : 50;
    core::EventDispatcher::Notify(activities::event::OnRaceChanged);
    // Eight different parents mean that no two avatars share a seat.
    std::set<const engine::Node*> seats;
    for (int i = 0; i < 8; ++i) seats.insert(Find("Avatar" + std::to_string(i))->Parent());
    EXPECT_EQ(seats.size(), 8);
  }
}

TEST_F(BraveRushTest, ALevelWonBeforeTheResultWasSeenCountsForTheNextRound) {
  StartMatch();
  WinLevels(50);
  GoTo(ENState::enGamePlay);
  // The first round ends during a level, and the next is already running although its
  // predecessor's result wasn't seen. A win now goes to the new round.
  Pass(650);
  const int score = data.playerScore;
  WinLevels(1);
  EXPECT_GT(data.playerScore, score);
  // Together 1250 seconds have passed, which is more than two rounds, so a further win changes
  // nothing.
  Pass(600);
  const int late = data.playerScore;
  WinLevels(1);
  EXPECT_EQ(data.playerScore, late) << "that round is over, too";
}

// A match that is still on outlives the event's day.
TEST_F(BraveRushTest, AMatchHoldsTheEventOpenUntilItsEnd) {
  // Moves the clock from noon to 23:55. The first round then ends after midnight, when the event's
  // own day is over.
  Pass(12 * 3600 - 300);
  StartMatch();
  WinLevels(100);
  Pass(601);
  EXPECT_EQ(rush.State(), ActivityState::SETTLE);
  rush.TakeResult(false);
  Check();
  EXPECT_EQ(rush.Progress().step, RaceStep::Running) << "two rounds are left";
  EXPECT_TRUE(rush.IsOpen());
}

TEST_F(BraveRushTest, RivalsScoreByTheirLevelsAndFollowThePlayersBoosts) {
  // The last digit of the level decides: 5 gives 3 points, 9 gives 5 and 0 gives 1.
  const std::pair<int, int> scores[] = {{15, 3}, {19, 5}, {20, 1}};
  for (const auto& [level, score] : scores) EXPECT_EQ(rush.GetScoreByTailNumber(level), score) << level;

  for (const auto& [multiplier, levels] : {std::pair(1, 2), std::pair(2, 3)}) {
    BraveRushBoostSegment& segment = data.playerBoostSegments.Add();
    segment.multiplier = multiplier;
    segment.levelCount = levels;
  }
  BraveRushRobotInfo robot;
  robot.initialLevel = 40;
  robot.boostDelay = 1;
  // The rival follows the player's boosts one level late. Level 42 is 2 past the start, less 1 of
  // delay, and falls in the first segment. Level 43 is the first of the doubled ones. Past the
  // last segment, as at 90, its factor stays.
  const std::pair<int, int> boosts[] = {{40, 1}, {41, 1}, {42, 1}, {43, 2}, {45, 2}, {90, 2}};
  for (const auto& [level, multiplier] : boosts) {
    robot.currentLevel = level;
    robot.tier = int(RobotTier::Mid);
    EXPECT_EQ(rush.GetRobotMultiplier(robot), multiplier) << level;
    // A rival of the tail tier ignores the boosts, whatever its level.
    robot.tier = int(RobotTier::Tail);
    EXPECT_EQ(rush.GetRobotMultiplier(robot), 1) << level;
  }
}

TEST_F(BraveRushTest, RivalsAreSlowerWhileThePlayerIsAway) {
  StartMatch();
  BraveRushRobotInfo& robot = data.robotInfoList[0];
  const int64_t start = robot.lastScoreTime;
  EXPECT_GE(rush.NextScoreTime(0), start + 60) << "its first level";
  EXPECT_LE(rush.NextScoreTime(0), start + 180);
  // Puts the rival past its first level, which has its own range of 60 to 180 seconds. From here
  // on its time factor counts: 120 times 0.85 is 102.
  robot.initialLevel = robot.currentLevel - 1;
  robot.timeFactor = 0.85f;
  EXPECT_EQ(rush.NextScoreTime(0), start + 102) << "of 120 seconds";
  Pass(50);
  // Time away counts half. Of the 50 seconds 25 were played, so the other 25 are added to the 102.
  EXPECT_EQ(rush.NextScoreTime(0), start + 127) << "in which it has played 25";
}

// The game ends and begins anew at random, by night, too, and somebody plays with the clock.
TEST_F(BraveRushTest, EachOfManyMatchesPaysOnce) {
  using core::Utils::RandomRange;
  // Ends the game now and then at any step. CheckSettle then pays what the game that ended still
  // owed, which must happen once and no more.
  const auto mayStartAnew = [] {
    if (RandomRange(0, 4) > 0) return;
    StartAnew();
    rewards::DelayRewardManager::Instance().CheckSettle();
  };
  int coins = user().Gems;
  for (int match = 0; match < 30; ++match) {
    // 28 days are four whole weeks, so each match begins on a Monday at noon.
    user().FixAppTime(DateTime(2026, 3, 30, 12).AddDays(28 * match));
    for (int second = 0; second < 5; ++second) Check();
    ASSERT_TRUE(rush.Start([] {}));
    const int roundsWon = RandomRange(0, 4);
    for (int round = 1; round <= 3; ++round) {
      ASSERT_EQ(rush.Progress().stage, round);
      mayStartAnew();
      if (round <= roundsWon)
        WinLevels(60);
      else
        data.playerScore = 0;
      mayStartAnew();
      // The longer absence is over eight hours. The clock is turned back afterwards, so that a
      // round takes 601 seconds in the end either way.
      const int away = RandomRange(0, 2) ? 601 : 30'000;
      user().FixAppTime(user().AppTime.Get().AddSeconds(away));
      rush.CatchUp(core::TimeUtils::GetTotalSecondsFromAppTime());
      mayStartAnew();
      ASSERT_EQ(rush.Progress().step, RaceStep::Decided);
      EXPECT_EQ(rush.HasSurvived(), round <= roundsWon);
      // After round 1 four are left. If the player is among them there are 3 others, and if he
      // fell there are 4.
      EXPECT_EQ(OthersLeft(), round <= roundsWon ? (8 >> round) - 1 : 8 >> round);
      user().FixAppTime(user().AppTime.Get().AddSeconds(601 - away));
      data.raceResult->place = 0;  // seen
      if (round > roundsWon) break;
      coins += round == 2 ? 100 : round == 3 ? 600 : 0;
    }
  }
  // One more restart settles a prize that the last match may still owe, so that the sums can be
  // compared.
  StartAnew();
  rewards::DelayRewardManager::Instance().CheckSettle();
  EXPECT_EQ(user().Gems, coins);
}

// How often players of different skill get how far. Run it with --gtest_also_run_disabled_tests.
TEST_F(BraveRushTest, DISABLED_SharesOfSurvivors) {
  constexpr int kMatches = 300;
  user().MaxLevel = 200;
  for (const auto& player : tests::kRacePlayers) {
    int survived[3] = {};
    for (int match = 0; match < kMatches; ++match) {
      // Puts the event back to its start, so that matches follow each other without a wait for the
      // next day.
      data.questState = int(BraveRushQuestState::WaitForStart);
      rush.Start([] {});
      data.avgT = player.SecondsOfWin();
      for (int& count : survived) {
        player.PlayUntilDecided(rush, [&](int factor) { data.playerScore += factor - 1; });
        const bool isIn = rush.HasSurvived();
        data.raceResult->place = 0;
        // Whoever falls plays no further round. Each share therefore counts those who got through
        // all rounds up to it, and the numbers can't rise from left to right.
        if (!isIn) break;
        ++count;
      }
    }
    std::cout << player.name << ", %:";
    for (int count : survived) std::cout << ' ' << count * 100 / kMatches;
    std::cout << '\n';
  }
}

}  // namespace
