// The cake and the rocket: what won levels bring, and each stage's prize once.
#include "events/breakthrough/BreakThroughWindows.h"
#include "level/statistics/CollectBlockHandler.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/RewardTables.h"
#include "rewards/ui/RareRewardWindows.h"
#include "rewards/ui/RewardWindows.h"
#include "support/AdvertFilms.h"
#include "support/BoardGame.h"
#include "support/OverHome.h"
#include "support/TimedEvents.h"
#include "support/Topics.h"
#include "ui/popups/UICtrlCommonConfirmTip.h"

namespace {

using namespace events;
using app::ENState;
using core::DateTime;

// Drives the cake manager through won levels and the home page on a fixed clock, and compares
// coins, stages and windows before and after. Win hands the manager a result directly, without a
// board being played, and ComeHome leaves the home page time to pay and show it. Tests read the
// player's coins first and expect an exact sum on top, so a stage that pays twice is noticed as
// well as one that doesn't pay. The manager is a singleton, and cake is only a reference to it.
struct BreakThroughTest : tests::TimedEvents {
  tests::Topics topics{R"({"poster-8q63o85gj": {"timed_mission_switch": true}})"};
  CakeAdventureActivityManager& cake = CakeAdventureActivityManager::Instance();

  BreakThroughTest()
      : TimedEvents({"CakeAdventureRewardTable", "BreakThroughLimitedConfigTable",
                     "BreakThroughLimitedRewardTable"}) {
    user().MaxLevel = 14;
    user().PeriodicActivityPopSwitch.Set(true, cake.Def.ActivityID);  // its page has come by itself
    user().FixAppTime(DateTime(2026, 3, 13, 12));                     // a Friday
    // Comes last, because the event should begin with the level, the popup switch and the date
    // above already in place.
    Begin();
  }
  // The red count is set anew by each call, before the manager hears of the win. Win(0) is thus a
  // won level that leaves the stage where it was, but still counts as a win for the limited task.
  void Win(int reds) {
    GoTo(ENState::enGamePlay);
    level::CollectBlockHandler::Instance().SetPureRedCount(reds);
    cake.OnLevelEnds(LevelEnd::Won);
  }
  static void ComeHome() {
    GoTo(ENState::enMain);
    Wait(12);
  }
  // The first stage pays 50 coins and the film doubles them, so 100 are expected. What is still
  // delayed is asked to settle before the coins are compared.
  void WinFirstStageTwice() {
    const int coins = user().Gems;
    ASSERT_TRUE(UICtrlHomepageBreakThroughBanner::OpenUI());
    Win(Stage(1).Length());
    ComeHome();
    Click("ADBtn");
    Wait(10);
    rewards::DelayRewardManager::Instance().CheckSettle();
    EXPECT_EQ(user().Gems, coins + 2 * 50);
  }
  // Stage ids start at 1 and the list at 0: Stage(1) is element 0. The id isn't checked, so it
  // must lie between 1 and the number of stages.
  const BreakThroughStageData& Stage(int id) const { return cake.StageDatas()[size_t(id) - 1]; }
};

TEST_F(BreakThroughTest, AWonLevelCountsAtOnceAndHomeShowsIt) {
  const int first = Stage(1).Length(), coins = user().Gems;
  // One piece short of the first stage, so nothing may be paid yet.
  Win(first - 1);
  EXPECT_EQ(user().Gems, coins);
  StartAnew();
  EXPECT_EQ(cake.GetAccumulateCount(), first - 1) << "the game was closed before home was there";
  ASSERT_TRUE(UICtrlHomepageBreakThroughBanner::OpenUI());
  // With one piece missing, the first of these three finishes stage 1 and the other two are
  // carried over, which is the "2/" expected below.
  Win(3);
  ComeHome();
  ASSERT_TRUE(rewards::UICtrlCommonReward::UICtrl());
  Click("NormalBtn");
  Wait(8);
  EXPECT_EQ(user().Gems, coins + 50);
  EXPECT_EQ(TextOf("Progress_txt"), engine::Format("2/{}", Stage(2).Length()));
  // A further win without red pieces, and a second way home, must not pay the finished stage
  // again.
  Win(0);
  ComeHome();
  EXPECT_EQ(user().Gems, coins + 50) << "once";
}

// What the event collects goes first, and only then the others.
TEST_F(BreakThroughTest, MovesThatAreLeftGoToRedPieces) {
  ASSERT_TRUE(cake.IsOpen());
  tests::BoardGame game(
      "moves 6\ntarget cookie 1\ncolors red green blue yellow\nboard\n"
      "b y g b y\ng r r y r\ny 1 y g b\nr g b r g\n");
  // Holds the id last seen on each tile, so that a piece that turns into another shows up as a
  // difference between two steps.
  std::map<const board::Tiled*, int> before;
  std::vector<int> changed;
  // The red at (1, 4) changes places with the yellow beside it. That puts reds in columns 1 to 3
  // of row 1, right next to the 1 at (2, 1), so a single move of the six is spent.
  game.Level().OnBeginDrag(game.At(1, 4).Row(), game.At(1, 4).Col(), board::Direction::Left);
  for (int step = 0; step < 600; ++step) {
    for (const auto& tiled : game.Map().TiledArray()) {
      const board::Blocker* piece = tiled->CanMoveBlocker;
      if (!piece) continue;
      // Stores the new id and returns the former one, so id tells what the piece was before it
      // changed. A tile seen for the first time gives 0.
      const int id = std::exchange(before[tiled.get()], piece->Id());
      if (piece->BornEffectType == board::BornEffect::bonestime && id != piece->Id()) changed.push_back(id);
    }
    game.Step();
  }
  // With a single change the order would say nothing, so there must be at least two.
  ASSERT_GT(changed.size(), 1u);
  EXPECT_EQ(changed[0], board::BlockerID::baseredid);
}

TEST_F(BreakThroughTest, AFilmDoublesAStagesPrize) {
  const tests::AdvertFilms films;
  WinFirstStageTwice();
}

TEST_F(BreakThroughTest, AFilmIsPaidThoughItsPageHasGoneMeanwhile) {
  tests::AdvertFilms films;
  // Closes every window, including the one whose button started the film. The same 100 coins must
  // arrive even so.
  films.meanwhile = [] { ui::GUIManager::Instance().CloseAllUI(); };
  WinFirstStageTwice();
}

// Below a question the page outlives its event, and leaves after it.
TEST_F(BreakThroughTest, ItsLadderStaysInOrderWhenTheEventEnds) {
  cake.OpenPageOnTap();
  Wait(1.5f);
  ui::UICtrlCommonConfirmTip::OpenUI({});
  Wait(1);
  const int stages = int(cake.StageDatas().size());
  // A week later the event is over, but the question opened above still covers the page and keeps
  // it there.
  user().FixAppTime(DateTime(2026, 3, 20, 12));
  for (int i = 0; i < 5; ++i) Check();
  ASSERT_FALSE(cake.IsOpen());
  auto& list = *UICtrlCakeAndMissileReward::UICtrl()->View()->Slider;
  // The last, the middle and the first row: each jump makes the list fill its cells for another
  // place, now that the event has ended.
  for (const int index : {stages - 1, stages / 2, 0}) {
    list.JumpToIndex(index);
    Step(2);
    for (int row = list.FirstItemIndexInView(); row <= list.LastItemIndexInView(); ++row) {
      const auto* cell = dynamic_cast<UICtrlCakeAndMissileRewardItem*>(list.GetItemByDataIndex(row));
      ASSERT_TRUE(cell);
      // The ladder stands upside down: row 0 shows the highest stage and the last row shows 1.
      // With 20 stages, row 5 must read 15.
      EXPECT_EQ(*cell->View()->TopCount->text, std::to_string(stages - row));
    }
  }
  ui::UICtrlCommonConfirmTip::CloseUI();
  tests::LetClocksRunOut();
  Wait(2);
  EXPECT_FALSE(UICtrlCakeAndMissileReward::UICtrl());
}

TEST_F(BreakThroughTest, OneLevelMayFinishSeveralStagesAndTheLastOne) {
  const int coins = user().Gems;
  // EndAccumulateCount is counted from the start of the event, so this one win finishes 18 of the
  // 20 stages and leaves 2.
  Win(Stage(18).EndAccumulateCount);
  EXPECT_EQ(cake.LeftToDo(), 2);
  // The 100 pieces beyond the last stage have nowhere to go and must do no harm.
  Win(Stage(20).Length() + Stage(19).Length() + 100);
  EXPECT_TRUE(cake.IsBreakThroughStageComplete());
  EXPECT_TRUE(cake.IsOpen()) << "until it was seen";
  cake.OnGainShown(cake.TakeGain());
  EXPECT_FALSE(cake.IsOpen());
  StartAnew();
  EXPECT_GE(user().Gems, coins + 1000) << "the great prize, too";
}

TEST_F(BreakThroughTest, ASingleGrandPrizeHasAWindowOfItsOwn) {
  const BreakThroughStageData last = cake.StageDatas().back();
  rewards::RewardTable prizes;
  // The table is rebuilt without the last stage's row, and that row is then added again with a
  // single prize of 900. A stage with just one prize is what leads to the window of its own.
  for (const auto& row : config::GameTable::RewardTableAsset.Rows()) {
    if (row.ID != last.RewardId) prizes.Add(row);
  }
  prizes.Add({.ID = last.RewardId, .RewardDatasGroup = {{{11, 900}}}});
  config::GameTable::RewardTableAsset = std::move(prizes);
  // Brings the count exactly to where the last stage starts. The gain of the earlier stages is
  // taken by hand next, so that what follows is about the last stage alone.
  Win(last.StartAccumulateCount);
  cake.OnGainShown(cake.TakeGain());
  const int coins = user().Gems;
  ASSERT_TRUE(UICtrlHomepageBreakThroughBanner::OpenUI());
  Win(last.Length());
  ComeHome();
  ASSERT_TRUE(rewards::UICtrlSingleFinalReward::UICtrl());
  EXPECT_EQ(TextOf("TitleText"), "Cake Adventure");
  Click("NormalBtn");
  Wait(8);
  EXPECT_EQ(user().Gems, coins + 900);
  EXPECT_FALSE(cake.IsOpen());
}

TEST_F(BreakThroughTest, ATaskBringsThreeMorePrizesInTime) {
  // Wins without red pieces, so the stages stay put and only the number of wins grows.
  for (int win = 0; win < 4; ++win) Win(0);
  EXPECT_FALSE(cake.LimitedTask().IsActive());
  Win(1);
  ASSERT_TRUE(cake.LimitedTask().IsActive()) << "the fifth win of the day";
  const auto stages = cake.LimitedTask().GetLimitedRewardStages();
  ASSERT_EQ(stages.size(), 3u);
  EXPECT_EQ(stages[0].TargetStageId, 1);
  ASSERT_TRUE(UICtrlBreakThroughLimitedRewardOpen::OpenUI());
  Wait(1);
  user().FixAppTime(DateTime(2026, 3, 13, 12, 10));  // the game was away
  Wait(0.1f);
  const auto expectTwentyMinutes = [](const char* clock) {
    const std::string left = TextOf(clock);
    // The task runs for thirty minutes and ten have gone. A second may pass before the clock is
    // drawn, hence the two readings.
    EXPECT_TRUE(left == "20:00" || left == "19:59") << clock << ": " << left;
  };
  expectTwentyMinutes("ClockRootTransform");
  UICtrlBreakThroughLimitedRewardOpen::CloseUI();
  Wait(1);
  ASSERT_TRUE(UICtrlCakeAndMissileReward::OpenUI());
  Wait(3);
  expectTwentyMinutes("LimitedClock");
  Win(Stage(1).Length());
  EXPECT_TRUE(cake.LimitedTask().GetLimitedRewardStages()[0].Claimed);
  // One minute past the end of the thirty that began at 12:00.
  user().FixAppTime(DateTime(2026, 3, 13, 12, 31));
  Check();
  EXPECT_FALSE(cake.LimitedTask().IsActive());
  Step(2);
  EXPECT_FALSE(IsShown("LimitedClock"));
  // Six wins are more than the five that brought the task the first time, so only its having been
  // there already can keep it away.
  for (int win = 0; win < 6; ++win) Win(0);
  EXPECT_FALSE(cake.LimitedTask().IsActive()) << "once for these five stages";
}

TEST_F(BreakThroughTest, WhoTapsAtOnceIsBroughtToHisPrize) {
  ASSERT_TRUE(UICtrlHomepageBreakThroughBanner::OpenUI());
  Win(Stage(1).Length());
  GoTo(ENState::enMain);
  // Goes step by step, at most 300, and stops as soon as the mask of the collecting animation is
  // up, so that the back key falls right into the animation.
  for (int step = 0; step < 300 && !UICtrlBreakThroughCollectAnimMask::UICtrl(); ++step) Step();
  PressBack();
  Wait(1.5f);
  ASSERT_TRUE(rewards::UICtrlCommonReward::UICtrl());
  Click("NormalBtn");
  Wait(3);
  // The win was exactly the length of stage 1, so nothing is carried over to stage 2.
  EXPECT_EQ(TextOf("Progress_txt"), engine::Format("0/{}", Stage(2).Length()));
}

}  // namespace
