// The bingo: houses that can all be lit, and prizes that are each given once, whatever happens in between.
#include <algorithm>
#include <random>
#include <set>

#include "events/bingo/BingoActivityManager.h"
#include "events/bingo/BingoMap.h"
#include "events/bingo/UICtrlBingoActivityMain.h"
#include "records/Bingo.pb.h"
#include "rewards/ui/RewardWindows.h"
#include "support/TimedEvents.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/UICtrlCommonQuit.h"

namespace {

using namespace events;
using app::ENState;
using core::DateTime;

// The date matters to the tests: a round that begins on this Thursday is over by Monday, March 30,
// at 1:00, the time to which several of them jump. At level 19 the page opens by itself, at 20 it
// doesn't.
struct BingoTest : tests::TimedEvents {
  BingoActivityManager& bingo = BingoActivityManager::Instance();
  BingoTest()
      : TimedEvents({"BingoActivityConfigTable", "BingoActivityRewardTable", "BingoActivityWeightTable"}) {
    user().MaxLevel = 19;
    user().FixAppTime(DateTime(2026, 3, 26, 12));  // a Thursday
  }
  // The loop number is set before Begin, so that the round starts as a later one. The tickets are
  // written after it and go into the remaining count alone, not into the total.
  void BeginAgain(int tickets) {  // a round after the first, without the guide
    user().BingoActivity_PersonalEventLoop = 1;
    Begin();
    user().BingoActivity_RemainTicketCount = tickets;
  }
  // Spends tickets until a house is done. It also stops when a try lights nothing, as without
  // tickets, because the loop would otherwise run for ever.
  BingoStamp FinishHouse() {
    for (;;) {
      if (BingoStamp stamp = bingo.TrySpentBingoTickets(); stamp.isMapDone || stamp.tiles.empty())
        return stamp;
    }
  }
};

TEST(BingoMapTest, EveryHouseGetsThreeLinesAndNoFourth) {
  struct {
    int side;
    BingoTiledCount count;
  } cases[] = {{4, {11, 1}}, {4, {12, 3}}, {5, {15, 1}}, {5, {17, 5}}, {6, {22, 7}}, {6, {36, 9}}};
  // Each of the six cases gets more than 1600 tries, so that a rule which a layout breaks just now
  // and then still shows.
  for (int i = 0; i < 10'000; ++i) {
    const auto& [side, count] = cases[size_t(i) % std::size(cases)];
    std::vector<int> left = LayOutBingo(side, count), map(size_t(side * side));
    int lines = 0, crossings = 0;
    bool isPastCrossings = false;
    while (!left.empty()) {
      const size_t before = left.size();
      const int tile = TakeNextTile(left);
      // A tile where lines cross stands in the list more than once, and taking it removes all its
      // entries. A list that shrinks by more than one therefore marks a crossing.
      const bool isCrossing = before - left.size() > 1;
      EXPECT_FALSE(isCrossing && isPastCrossings) << "those where lines cross come first";
      isPastCrossings |= !isCrossing;
      crossings += isCrossing;
      // The exchange lights the tile and returns what was there before, so a tile that is handed
      // out twice fails here.
      ASSERT_EQ(std::exchange(map[size_t(tile)], 1), 0);
      // Adds at most one per tile, even if that tile should complete two lines. The sum is
      // therefore right only if each line is finished by a tile of its own.
      lines += !FindNewLine(map, tile).empty();
    }
    ASSERT_EQ(lines, kLinesOfBingoMap) << "a house of " << side << " with " << count.tiled;
    const auto all = LinesOfBingo(side);
    // Counts the full lines on the finished map independently of the order of lighting. This would
    // also find a further line that came about by chance.
    EXPECT_EQ(std::ranges::count_if(all,
                                    [&](const BingoLine& line) {
                                      return std::ranges::all_of(line,
                                                                 [&](int tile) { return map[size_t(tile)]; });
                                    }),
              kLinesOfBingoMap);
  }
}

TEST_F(BingoTest, ItsOwnTablesCanBePlayedAndOthersAreRefused) {
  EXPECT_EQ(FindBingoMistakes(), std::vector<std::string>());
  BingoActivityWeightTable weights;
  // In a house of five by five, three parallel lines cover 15 windows, and as soon as lines cross
  // it is 13 or fewer. So 14 can't be reached, and the table has to be reported.
  weights.Add({.ConfigId = 1, .MapRowCount = 5, .BingoTiledCount = 15, .EmptyTiledWeight = {0, 1}});
  std::swap(config::GameTable::BingoActivityWeightTableAsset, weights);
  EXPECT_EQ(FindBingoMistakes().size(), 1u) << "no three lines cover 14 windows";
  // The tables are shared by the whole process, so the real one is swapped back for the tests that
  // follow.
  std::swap(config::GameTable::BingoActivityWeightTableAsset, weights);
}

// A player who wins, lights, opens doors in any order, and whose game is closed again and again.
TEST_F(BingoTest, EachPrizeIsGivenOnceAndNoTicketIsLost) {
  // A fixed seed makes each run take the same steps, so a failure can be repeated.
  std::minstd_rand random(5);
  // Starts with no tickets, because BeginAgain doesn't enter them in the total and the sum checked
  // after each step would not come out.
  BeginAgain(0);
  int tickets = 0, doors = 0, houses = 0;
  const auto count = [&](const BingoStamp& stamp) {
    houses += stamp.isMapDone;
    doors += int(stamp.prizes.size());
  };
  // The limit on tickets ends the loop if the bingo should fail to finish.
  while (!bingo.IsFinishAllBingo() && tickets < 500) {
    switch (random() % 5) {
      case 0:
        StartAnew();
        break;
      case 1:
        // Tries all three doors, whether they were won or not. A door that has nothing to give
        // returns an empty list and isn't counted.
        for (int door = 0; door < 3; ++door) doors += !bingo.ClaimBox(door).empty();
        break;
      case 2:
        count(bingo.OnClickFlipAll());
        break;
      case 3:
        count(bingo.TrySpentBingoTickets());
        break;
      default:
        bingo.SyncRealData();
        ++tickets;
    }
    // Holds after each step, a restart of the game included: a ticket is either still there or has
    // been spent.
    ASSERT_EQ(user().BingoActivity_TotalTicketCount,
              user().BingoActivity_RemainTicketCount + user().BingoActivity_TotalConsumeTicketCount);
  }
  EXPECT_EQ(houses, 4);
  // Four houses with three doors each make 12. A prize that is given twice, once by a stamp and
  // once by ClaimBox, would raise this number.
  EXPECT_EQ(doors, 12);
  EXPECT_EQ(user().BingoActivity_TotalTicketCount, tickets + 3) << "three lay behind a door";
  EXPECT_EQ(bingo.State(), ActivityState::OFF) << "for the rest of its time";
  Check();
  EXPECT_EQ(bingo.State(), ActivityState::OFF);
  EXPECT_TRUE(bingo.OnClickFlipAll().tiles.empty());
}

TEST_F(BingoTest, LightingAllGivesTheThirdDoorAndTheTicketsBehindIt) {
  BeginAgain(200);
  FinishHouse();
  FinishHouse();
  // Taken after two houses, so that the sums below concern the third house alone.
  const int coins = user().Gems, before = user().BingoActivity_RemainTicketCount;
  const BingoStamp stamp = bingo.OnClickFlipAll();
  EXPECT_TRUE(stamp.isMapDone);
  ASSERT_EQ(stamp.prizes.size(), 3u);
  EXPECT_EQ(stamp.prizes[1].given.size(), 2u) << "tickets lie beside its prize";
  // Each lit window costs one ticket and the door returns three. With 12 windows the player would
  // have 9 tickets fewer than before.
  EXPECT_EQ(user().BingoActivity_RemainTicketCount, before - int(stamp.tiles.size()) + 3);
  int won = 0;
  for (const auto& reward : stamp.All()) won += reward.IsCoin() ? reward.rewardNum : 0;
  EXPECT_EQ(user().Gems, coins + won);
  // Counts the house that the player is in, starting from one: three are done, so this is the
  // fourth.
  EXPECT_EQ(user().BingoActivity_CurrentRoundResetMapCount, 4);
}

TEST_F(BingoTest, ARoundThatWasWonIsFollowedByALongerOne) {
  // Twelve lines are four houses of three. One line fewer leads to level 1 even from level 2,
  // while 18 lines raise level 2 to 3. Level 3 remains the highest here.
  struct {
    int level, lines, next;
  } cases[] = {{1, 11, 1}, {1, 12, 2}, {2, 11, 1}, {2, 12, 2}, {2, 18, 3}, {3, 24, 3}, {9, 0, 2}};
  Begin();
  DateTime start(2026, 3, 26, 12);
  for (const auto& [level, lines, next] : cases) {
    // Leftover tickets would bring the page once more and keep the round from ending, so there are
    // none.
    user().BingoActivity_RemainTicketCount = 0;
    user().FixAppTime(start.AddSeconds(5 * 86400.0));
    for (int i = 0; i < 3; ++i) Check();
    ASSERT_EQ(bingo.State(), ActivityState::OFF);
    // Written while the event is off, because the next start reads them to choose its level.
    user().BingoActivity_CurrentLevel = level;
    user().BingoActivity_CurrentRoundBingoCount = lines;
    // 56 days are eight whole weeks, so each round begins on a Thursday again.
    start = start.AddSeconds(56 * 86400.0);
    user().FixAppTime(start);
    Check();
    ASSERT_EQ(bingo.State(), ActivityState::ON);
    EXPECT_EQ(user().BingoActivity_CurrentLevel, next) << "level " << level << ", lines " << lines;
  }
}

TEST_F(BingoTest, ARecordOfAnotherRoundChangesNothing) {
  BeginAgain(7);
  Game::Proto::ConfBingoActivityData record;
  bingo.Fill(record);
  record.set_remainticketcount(9);
  // Both attempts carry the same 9 tickets, and just the loop number differs. This shows that the
  // number alone decides whether a record is taken.
  record.set_loopnumber(record.loopnumber() - 1);
  bingo.Take(record);
  EXPECT_EQ(user().BingoActivity_RemainTicketCount, 7);
  EXPECT_TRUE(bingo.IsOpen());
  record.set_loopnumber(record.loopnumber() + 1);
  bingo.Take(record);
  EXPECT_EQ(user().BingoActivity_RemainTicketCount, 9);
}

TEST_F(BingoTest, TheFirstVisitExplainsItselfAndLightsAWindow) {
  Begin();
  Wait(1);
  ASSERT_TRUE(UICtrlBingoActivityMain::UICtrl()) << "its page opens at the level that it opens with";
  PressBack();
  EXPECT_TRUE(UICtrlBingoActivityMain::UICtrl()) << "it is still being explained";
  Click("Help_btn");
  Wait(1);
  ASSERT_TRUE(UICtrlBingoActivityInstruction::UICtrl());
  Click("CloseBtn");
  Wait(1);
  EXPECT_EQ(TextOf("TicketCount_txt_simple"), "4") << "a row of windows";
  Click("Place_btn");
  // One of the four tickets given at the first visit is spent at the tap, before the light has
  // arrived.
  EXPECT_EQ(TextOf("TicketCount_txt_simple"), "3");
  Wait(3);
  EXPECT_FALSE(UICtrlBingoActivityMain::UICtrl()->IsPlaying());
  EXPECT_EQ(std::ranges::count(user().BingoActivity_BingoMapData.Get(), 1), 1);
  Click("Place_btn");
  Wait(0.5f);
  Click("Place_btn");  // the light is still on its way
  Wait(3);
  // Both taps count, though the second came during the first one's animation: one window from
  // before and two new ones.
  EXPECT_EQ(std::ranges::count(user().BingoActivity_BingoMapData.Get(), 1), 3);
}

TEST_F(BingoTest, WhoHasWonTicketsBeforeHisFirstVisitGetsItsGiftOnTop) {
  user().MaxLevel = 20;  // past the level at which its page opens by itself
  Begin();
  // Three wins before the page was seen bring three tickets. The gift of four has to be added to
  // them, not put in their place.
  for (int i = 0; i < 3; ++i) bingo.SyncRealData(), bingo.SyncTempData();
  bingo.OnPageSeen(true);
  EXPECT_EQ(user().BingoActivity_RemainTicketCount, 3 + 4);
  Game::Proto::ConfBingoActivityData record;
  bingo.Fill(record);
  // Clears the mark of the first visit, as on a phone where the page wasn't opened. Taking the
  // record has to bring the mark back, or the next line would give the gift again.
  user().BingoActivity_OpenMainUIState = false;  // on another phone
  bingo.Take(record);
  bingo.OnPageSeen(true);
  EXPECT_EQ(user().BingoActivity_RemainTicketCount, 3 + 4) << "once";
}

TEST_F(BingoTest, ARoundThatNobodyVisitsEndsByItself) {
  user().MaxLevel = 20;  // past the level at which its page opens by itself
  Begin();
  Wait(1);
  // No tickets and no prizes are waiting, so the page has no reason to come once more and two
  // checks lead to the end.
  user().FixAppTime(DateTime(2026, 3, 30, 1));
  Check();
  Check();
  EXPECT_FALSE(UICtrlBingoActivityMain::UICtrl());
  EXPECT_EQ(bingo.State(), ActivityState::OFF);
}

TEST_F(BingoTest, ItsPageMayBeClosedWhileDoorsOpen) {
  BeginAgain(200);
  const int coins = user().Gems;
  bingo.OpenPageOnTap();
  Wait(1);
  Click("PlaceAll_btn");
  // Long enough for doors to start opening and too short for them to finish, which the next line
  // makes sure of.
  Wait(1.5f);
  ASSERT_TRUE(UICtrlBingoActivityMain::UICtrl()->IsPlaying());
  // The coins are credited at the tap, ahead of the animation. Closing the page, taking the window
  // and opening the page again must leave this sum as it is.
  const int won = user().Gems;
  EXPECT_GT(won, coins);
  Click("CloseBtn");
  Wait(3);
  EXPECT_FALSE(UICtrlBingoActivityMain::UICtrl());
  ASSERT_TRUE(Comes<rewards::UICtrlCommonReward>()) << "what lay behind them";
  Click("NormalBtn");
  Wait(3);
  bingo.OpenPageOnTap();
  Wait(8);
  EXPECT_EQ(user().Gems, won);
  EXPECT_EQ(user().BingoActivity_CurrentRoundResetMapCount, 2);
}

TEST_F(BingoTest, AHouseThatIsLitAtOnceShowsAllItsPrizesTogether) {
  BeginAgain(200);
  bingo.OpenPageOnTap();
  Wait(1);
  Click("PlaceAll_btn");
  Wait(4);
  ASSERT_TRUE(rewards::UICtrlCommonReward::UICtrl());
  // Read after the house is lit but before the window is closed, to show that NormalBtn just
  // closes it and pays nothing.
  const int coins = user().Gems;
  Click("NormalBtn");
  Wait(4);
  EXPECT_EQ(user().Gems, coins) << "they were the player's before";
  EXPECT_FALSE(UICtrlBingoActivityMain::UICtrl()->IsPlaying());
  EXPECT_EQ(user().BingoActivity_CurrentRoundResetMapCount, 2);
}

TEST_F(BingoTest, WhatIsLeftAtTheEndMayBeSpentOrGivenUp) {
  BeginAgain(40);
  EXPECT_FALSE(bingo.HasPrizeToTake()) << "tickets are to be spent";
  // Stops at the first line, which leaves one door won but unopened. The limit of 40 matches the
  // tickets.
  for (int i = 0; i < 40 && user().BingoActivity_FinishBingoCountInMap < 1; ++i) bingo.TrySpentBingoTickets();
  ASSERT_EQ(bingo.RedPointCount(), 1);
  EXPECT_TRUE(bingo.HasPrizeToTake());
  // Sets a known remainder, which the question on leaving has to show.
  user().BingoActivity_RemainTicketCount = 3;
  user().FixAppTime(DateTime(2026, 3, 30, 1));
  Check();
  Check();
  ASSERT_TRUE(UICtrlBingoActivityMain::UICtrl()) << "its page comes once more";
  Click("CloseBtn");
  Wait(1);
  ASSERT_TRUE(ui::UICtrlCommonQuit::UICtrl());
  EXPECT_EQ(TextOf("TicketRemain_Text_simple"), "3");
  Click("No_Btn");  // leave
  Wait(1);
  Check();
  EXPECT_EQ(bingo.State(), ActivityState::OFF);
  // Giving up the tickets doesn't give up the door: its prize is handed out as the round ends.
  EXPECT_EQ(bingo.DoorState(0), BingoRewardState::Claimed) << "what was won is given";
  EXPECT_TRUE(rewards::UICtrlCommonRewardNew::UICtrl()) << "and shown";
}

// With what was left over, on the page that comes once more.
TEST_F(BingoTest, WhoWinsTheLastPrizeAfterItsTimeSeesIt) {
  BeginAgain(200);
  // Three of the four houses are done, so PlaceAll_btn finishes the last one and with it the
  // bingo.
  for (int house = 1; house < 4; ++house) FinishHouse();
  GoTo(ENState::enGamePlay);
  user().FixAppTime(DateTime(2026, 3, 30, 1));
  GoTo(ENState::enMain);
  ASSERT_TRUE(Comes<UICtrlBingoActivityMain>());
  Wait(1);
  Click("PlaceAll_btn");
  EXPECT_TRUE(Comes<rewards::UICtrlCommonReward>()) << "with all that lay behind the doors";
  // The event is over as soon as the last prize is won, but the page has to stay so that the
  // player can see it.
  EXPECT_EQ(bingo.State(), ActivityState::OFF);
  EXPECT_TRUE(UICtrlBingoActivityMain::UICtrl());
}

TEST_F(BingoTest, WhoLeavesBeforeTheLastPrizeIsShownSeesItAtHome) {
  BeginAgain(200);
  for (int house = 1; house < 4; ++house) FinishHouse();
  bingo.OpenPageOnTap();
  Wait(1);
  Click("PlaceAll_btn");
  Wait(1.5f);
  Click("CloseBtn");
  EXPECT_TRUE(Comes<rewards::UICtrlCommonReward>());
}

// His records have come from another phone meanwhile.
TEST_F(BingoTest, ALastPrizeIsntShownInAGameThatHasntWonIt) {
  BeginAgain(200);
  for (int house = 1; house < 4; ++house) FinishHouse();
  bingo.OpenPageOnTap();
  Wait(1);
  Click("PlaceAll_btn");
  Wait(1.5f);
  // Drops the windows that are still waiting to be shown, as a change of records would. The prize
  // from the page that was closed must not come up after that.
  core::EventDispatcher::Notify(ui::event::AutoUIPopCheckClear);
  ui::GUIManager::Instance().CloseAllUI();
  EXPECT_FALSE(Comes<rewards::UICtrlCommonReward>(5));
}

}  // namespace
