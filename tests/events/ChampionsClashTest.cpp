// The champions clash: from the invitation to the cup, and how the simulated players hold their own.
#include "events/championsclash/ChampionsClashActivityManager.h"

#include "app/LevelRecord.h"
#include "board/map/BoardEvents.h"
#include "board/map/LevelContext.h"
#include "board/map/SpecialEvents.h"
#include "config/level/LevelSource.h"
#include "events/championsclash/ChampionsClashWindows.h"
#include "events/championsclash/UICtrlChampionsClashGameBanner.h"
#include "events/championsclash/UICtrlChampionsClashMain.h"
#include "level/LevelLoader.h"
#include "level/LevelManager.h"
#include "level/onehit/OneHitWinManager.h"
#include "level/RecordLevelData.h"
#include "rewards/ui/RewardWindows.h"
#include "support/BoardGame.h"
#include "support/MissingPictures.h"
#include "support/Phone.h"
#include "support/TimedEvents.h"
#include "support/Topics.h"
#include "ui/guides/CommonGuideHelper.h"
#include "ui/popups/AutoPopUIManager.h"

namespace {

using namespace events;
using app::ENState;
using core::DateTime;

// Plays the weekend's clash through its three rounds, with windows, scores and simulated
// opponents. Two clocks matter: Pass moves the game's time and has the event check it, while Wait
// lets windows and animations run, so a round ends with Pass and is seen with Wait. A round lasts
// 600 seconds, which is why Pass(601) ends one. A test joins first, scores through the manager or
// on a real board, and then looks at the stage or the window that follows.
struct ChampionsClashTest : tests::TimedEvents {
  tests::Phone phone;
  ChampionsClashActivityManager& clash = ChampionsClashActivityManager::Instance();
  ChampionsClashData& data = ChampionsClashData::Instance();
  // Filled by JoinActivity with the id of the welcome gift, or with 0 when there is none.
  int gift = 0;

  ChampionsClashTest()
      : TimedEvents({"GlobalConfigTable", "HeadIconChooseTable", "RobotHeadIconTable",
                     "ChampionsClashRobotAbility", "ChampionsClashRobotEscort", "ChampionsClashRobotGlobal",
                     "ChampionsClashRobotLevelAttr", "ChampionsClashRobotLevelEffect",
                     "ChampionsClashRobotOpponent", "ChampionsClashRobotRoundStrategy",
                     "ChampionsClashRobotTier"}) {
    user().MaxLevel = 40;
    user().FixAppTime(DateTime(2026, 3, 14, 12));  // a Saturday
    Begin();
  }
  // Jumps in one go and checks once at the end. Where the seconds in between matter, as for
  // opponents who score on their way, tests call Pass(1) in a loop.
  static void Pass(int seconds) {
    user().FixAppTime(user().AppTime.Get().AddSeconds(seconds));
    Check();
  }
  // A position belongs to one stage, so the same player has several: in the first round he is 1
  // and his opponent 2, in the second they are 9 and 10.
  int Score(int position) { return clash.GetPlayerAt(position).GetScore(clash.GetStage(position)); }
};

TEST_F(ChampionsClashTest, LeadsFromTheInvitationToTheCup) {
  OpenChampionsClashStart("icon");
  Wait(1);
  Click("startBtn");
  Wait(1.5f);
  ASSERT_TRUE(rewards::UICtrlCommonReward::UICtrl()) << "a gift for the first time";
  Click("NormalBtn");
  Wait(3);
  EXPECT_TRUE(UICtrlChampionsClashMatch::UICtrl());
  Wait(4);
  ASSERT_TRUE(UICtrlChampionsClashMain::UICtrl());
  EXPECT_EQ(TextOf("stageText"), "First round");

  GoTo(ENState::enGamePlay);
  for (int stage = 1; stage <= 3; ++stage) {
    EXPECT_EQ(clash.CurStage(), stage);
    // More than an opponent can reach in ten minutes, so the round is surely won.
    clash.AddSelfScore(1'000'000);
    Pass(601);
  }
  EXPECT_EQ(clash.GetCurState(), ChampionsClashState::WinActivity);
  // Read before the game is closed: the cup is still unpaid here, and its 800 coins must come
  // after the new start.
  const int coins = user().Gems;
  End();
  Restart();
  Begin();  // the cup waits, also after a new start
  Wait(4);
  ASSERT_TRUE(UICtrlChampionsClashFinalReward::UICtrl());
  Wait(2);
  Click("NormalBtn");
  Wait(3);
  EXPECT_FALSE(clash.IsOpen()) << "until the next weekend";
  EXPECT_EQ(user().Gems, coins + 800);
}

TEST_F(ChampionsClashTest, ACupThatWasGivenAndNotSeenIsShownAgainAndPaysNothing) {
  ASSERT_TRUE(clash.JoinActivity(gift));
  GoTo(ENState::enGamePlay);
  for (int stage = 1; stage <= 3; ++stage) {
    clash.AddSelfScore(1'000'000);
    Pass(601);
  }
  // Marks the prize as paid while its window has not been seen. The window must still come, but
  // the coins must stay the same.
  data.isFinished = true;  // the game was ended right after
  StartAnew();
  const int coins = user().Gems;
  Wait(6);
  ASSERT_TRUE(UICtrlChampionsClashFinalReward::UICtrl());
  Click("NormalBtn");
  Wait(3);
  EXPECT_EQ(user().Gems, coins);
  EXPECT_FALSE(clash.IsJoined());
}

TEST_F(ChampionsClashTest, WhoWatchesTheFinalsEndSeesHisCup) {
  ASSERT_TRUE(clash.JoinActivity(gift));
  GoTo(ENState::enGamePlay);
  for (int stage = 1; stage <= 2; ++stage) {
    clash.AddSelfScore(1'000'000);
    Pass(601);
  }
  GoTo(ENState::enMain);
  Wait(4);
  Click("closeBtn");  // of the second round
  Wait(3);
  ASSERT_TRUE(UICtrlChampionsClashMain::UICtrl());
  clash.AddSelfScore(1'000'000);
  Pass(601);
  // Clock and windows go forward together, second by second, because the main page plays the end
  // of the round before the cup comes. It stops at the cup, or after eight seconds.
  for (int second = 0; second < 8 && !UICtrlChampionsClashFinalReward::UICtrl(); ++second) Pass(1), Wait(1);
  EXPECT_TRUE(UICtrlChampionsClashFinalReward::UICtrl());
}

TEST_F(ChampionsClashTest, WhoWatchesARoundsEndIsToldHowItWent) {
  clash.OnFinishGuide(ChampionsClashGuideStep::GuideFinalStage);
  // The order matters: the first turn joins and wins, and the second goes on in the same run,
  // where the player scores nothing in round two and is out.
  for (const bool isWon : {true, false}) {
    SCOPED_TRACE(isWon);
    if (isWon) {
      ASSERT_TRUE(clash.JoinActivity(gift));
      OpenChampionsClashMain(false);
      clash.AddSelfScore(1'000'000);
    }
    Wait(3);
    ASSERT_TRUE(UICtrlChampionsClashMain::UICtrl());
    Pass(601);
    Wait(3);
    ASSERT_TRUE(UICtrlChampionsClashStageSettle::UICtrl());
    // Covers both turns: the text for losing must be there exactly when the round was lost.
    EXPECT_EQ(TextOf("resultText") == "Out this time", !isWon);
    // Searched for below selfRoot, so that the player's own score is read and not another one on
    // the page.
    const auto* score = Find("selfRoot")->FindDeep("ScoreText");
    ASSERT_TRUE(score);
    EXPECT_EQ(*score->Get<engine::TextGraphic>()->text, "0") << "he begins anew beside the next opponent";
    Click("closeBtn");
  }
  Wait(3);
  EXPECT_TRUE(UICtrlChampionsClashStart::UICtrl()) << "he may try again";
}

// The weekend may be over by then.
TEST_F(ChampionsClashTest, HowARoundEndedIsSeenOnceItsPicturesAreThere) {
  for (const bool isWeekendOver : {false, true}) {
    SCOPED_TRACE(isWeekendOver);
    ASSERT_TRUE(clash.JoinActivity(gift));
    // While these pictures are missing, no window of the event can come. The rounds go on being
    // settled all the same.
    tests::MissingPictures pictures{{"hotfixchampionsclash"}};  // after an update of the game
    clash.AddSelfScore(1'000'000);
    Pass(601);
    // The first round was won; this second one is lost with no points. Two results now wait to be
    // shown.
    Pass(601);  // without a point
    // Two days after Saturday noon the weekend is over.
    if (isWeekendOver) Pass(2 * 86400);
    EXPECT_FALSE(clash.IsJoined());
    Wait(3);
    EXPECT_FALSE(UICtrlChampionsClashStageSettle::UICtrl());
    pictures.canCome = true;
    clash.IsOpen();  // whoever asks begins the download anew
    // The results come in the order in which they happened, and the second only after the first
    // was closed.
    for (const char* result : {"You won the round!", "Out this time"}) {
      Check();
      Wait(3);
      ASSERT_TRUE(UICtrlChampionsClashStageSettle::UICtrl());
      EXPECT_EQ(TextOf("resultText"), result);
      Click("closeBtn");
    }
    Check();
    Wait(3);
    EXPECT_EQ(UICtrlChampionsClashStart::UICtrl() != nullptr, !isWeekendOver) << "he may try again";
    // Clears the invitation away before the next turn joins again.
    if (!isWeekendOver) Click("closeBtn"), Wait(1);
  }
  EXPECT_EQ(clash.State(), ActivityState::OFF);
}

TEST_F(ChampionsClashTest, WhoScoresNothingIsOutAndMayJoinAgain) {
  ASSERT_TRUE(clash.JoinActivity(gift));
  EXPECT_EQ(gift, 1815);
  EXPECT_FALSE(clash.JoinActivity(gift)) << "is in already";
  // Ends the round at 0 points, which is never enough to go on.
  Pass(601);
  EXPECT_FALSE(clash.IsJoined());
  Wait(1);
  ASSERT_TRUE(UICtrlChampionsClashStageSettle::UICtrl());
  EXPECT_EQ(TextOf("resultText"), "Out this time");
  Wait(3);
  Click("closeBtn");
  Wait(1);
  EXPECT_TRUE(UICtrlChampionsClashStart::UICtrl());
  ASSERT_TRUE(clash.JoinActivity(gift));
  EXPECT_EQ(gift, 0) << "one gift each time the event opens";
}

TEST_F(ChampionsClashTest, ItsClockRunsFromTheFirstMoveOrAfterThreeMinutes) {
  // Lets the seconds pass one by one and returns what remains of the round, so that the moment at
  // which the clock starts isn't jumped over.
  const auto left = [this](int seconds) {
    for (int i = 0; i < seconds; ++i) Pass(1);
    return clash.LogicChampionRemainTime();
  };
  clash.JoinActivity(gift);
  EXPECT_EQ(left(20), 600);
  core::EventDispatcher::Notify(board::event::OnOperationElement);
  EXPECT_NEAR(left(20), 580, 2);
  // Forgets the run, so that the second half starts with a clock that no move has set going.
  data.Reset();
  clash.JoinActivity(gift);
  EXPECT_EQ(left(170), 600);
  // 170 and 30 make 200 seconds. The clock started by itself after 180, so about 20 are gone and
  // 580 remain.
  EXPECT_NEAR(left(30), 580, 2);
}

TEST_F(ChampionsClashTest, InvitesOnTheNextVisitWhenSomethingNewWasShown) {
  using ui::AutoPopUIManager;
  // Another window from the list of popups is shown first. The invitation asked for after it must
  // then hold back until the player has been in a level and come home again.
  auto other = AutoPopUIManager::CreateConfig<UICtrlChampionsClashInstruction>(
      ui::UIPopDefinitionEnum::FEATURE_PREVIEW_POP);
  AutoPopUIManager::Instance().OpenUI(other);
  OpenChampionsClashStart("popup");
  Wait(1);
  UICtrlChampionsClashInstruction::CloseUI();
  Wait(1);
  EXPECT_FALSE(UICtrlChampionsClashStart::UICtrl());
  GoTo(ENState::enGamePlay);
  GoTo(ENState::enMain);
  Wait(1);
  EXPECT_TRUE(UICtrlChampionsClashStart::UICtrl());
}

TEST_F(ChampionsClashTest, SettlesWhatEndedWhileTheGameWasClosed) {
  ASSERT_TRUE(clash.JoinActivity(gift));
  const int64_t end = data.curStageEndTime;
  clash.AddSelfScore(1'000'000);
  End();
  Restart();
  // 900 seconds are one whole round and half of the next, so the game returns in the middle of
  // round two.
  user().FixAppTime(user().AppTime.Get().AddSeconds(900));
  Begin();
  EXPECT_EQ(clash.CurStage(), 2);
  // The second round is counted from the end of the first and not from the return, or being away
  // would win time.
  EXPECT_EQ(data.curStageEndTime, end + 600) << "stages follow each other";
  // Position 10 is the opponent of the second round, who has points although the game wasn't
  // running.
  EXPECT_GT(Score(10), 0) << "the others went on meanwhile";
  // Takes the clock past the end of round two, in which the player has no points.
  Pass(1200);
  EXPECT_FALSE(clash.IsJoined());
}

TEST_F(ChampionsClashTest, WhoeverWonAndLostInOneLevelSeesBoth) {
  ASSERT_TRUE(clash.JoinActivity(gift));
  GoTo(ENState::enGamePlay);
  clash.AddSelfScore(1'000'000);
  // 100 seconds into round two: the first is won and the player is still in.
  Pass(700);
  EXPECT_TRUE(clash.IsJoined());
  // 1300 seconds since joining, past the end of round two at 1200. He never scored in it, so he is
  // out, all within one level.
  Pass(600);
  GoTo(ENState::enMain);
  EXPECT_FALSE(clash.IsJoined());
  Wait(4);
  ASSERT_TRUE(UICtrlChampionsClashStageSettle::UICtrl());
  const std::string won = TextOf("resultText");
  Click("closeBtn");
  Wait(4);
  ASSERT_TRUE(UICtrlChampionsClashStageSettle::UICtrl());
  // Only asks for another text than before: the win and the loss must each have a window, not one
  // of them twice.
  EXPECT_NE(TextOf("resultText"), won);
  Click("closeBtn");
  Wait(3);
  EXPECT_TRUE(UICtrlChampionsClashStart::UICtrl()) << "he may try again";
}

TEST_F(ChampionsClashTest, ARunGoesOnAfterTheWeekend) {
  // Moves the clock to five minutes before the end of Sunday, so that the round reaches into
  // Monday.
  Pass(int((DateTime(2026, 3, 15, 23, 55) - user().AppTime.Get()).TotalSeconds()));
  ASSERT_TRUE(clash.JoinActivity(gift));
  clash.AddSelfScore(1'000'000);
  // Half a minute past midnight. The weekend is over but the round isn't, so the event only
  // settles and doesn't close yet.
  Pass(330);
  Check();
  EXPECT_EQ(clash.State(), ActivityState::SETTLE);
  // 630 seconds after joining the first round has ended, and the second begins although it is
  // Monday.
  Pass(300);
  EXPECT_EQ(clash.CurStage(), 2);
  Pass(601);  // without a point
  EXPECT_FALSE(clash.IsJoined());
  while (Wait(3), UICtrlChampionsClashStageSettle::UICtrl()) Click("closeBtn");
  Check();
  Check();
  EXPECT_EQ(clash.State(), ActivityState::OFF);
  EXPECT_FALSE(UICtrlChampionsClashStart::UICtrl()) << "nobody is invited any more";
}

// The game was killed before the board came to rest: the move is made again.
TEST_F(ChampionsClashTest, ALevelThatGoesOnHasThePointsOfItsRecord) {
  // Takes the place of the saved level. It reports an interrupted level only once found is filled.
  struct : app::LevelRecord {
    const level::RecordLevelData* Interrupted() override { return found ? &*found : nullptr; }
    std::optional<level::RecordLevelData> found;
  } record;
  app::LevelRecord::SetCurrent(&record);
  ASSERT_TRUE(clash.JoinActivity(gift));
  clash.AddSelfScore(1'000'000);
  // A copy of the points as they were before the last move, so the 500 that follow are not in it.
  const level::RecordLevelData kept{.ChampionsClash = clash.Scores().OfLevel()};
  clash.AddSelfScore(500);
  record.found = kept;
  // Beginning the level puts the score back to the record. The 500 go, because the move that
  // brought them will be made again.
  clash.OnLevelBegins();
  EXPECT_EQ(Score(1), 1'000'000);
  Pass(601);
  ASSERT_EQ(clash.CurStage(), 2);
  clash.AddSelfScore(30);
  // The record still holds the million from stage 1. It must not be written over the 30 points of
  // stage 2.
  clash.OnLevelBegins();
  EXPECT_EQ(Score(9), 30) << "the next stage has points of its own";
  // The record lives on this test's stack, so the pointer to it has to go before the test ends.
  app::LevelRecord::SetCurrent(nullptr);
}

TEST_F(ChampionsClashTest, OfEqualScoresTheEarlierOneWins) {
  // Joins, gives both players their points five seconds apart, ends the round and tells whether
  // the player is still in. The data is reset at the end, so the next call can join afresh.
  const auto isWonWith = [this](int own, int other, bool isEarlier) {
    clash.JoinActivity(gift);
    const auto pair = clash.GetSelfAndOtherPlayer(1);
    // Finishes the opponent's levels ahead of time, so that he adds nothing to the score given
    // below. The copy works on the same record as the original; otherwise this loop would not end.
    while (pair.other.GetCompletedLevel(1) < pair.other.GetTargetLevel(1)) {
      ChampionsClashPlayer(pair.other).CompleteLevel(1);  // he has done his part, and rests
    }
    // Puts the earlier one first: with isEarlier true it goes over true and then false, so the
    // player scores before his opponent.
    for (bool isSelf : {isEarlier, !isEarlier}) {
      ChampionsClashPlayer player = isSelf ? pair.self : pair.other;
      if (int score = isSelf ? own : other) player.AddScore(1, score);
      user().FixAppTime(user().AppTime.Get().AddSeconds(5));
    }
    Pass(601);
    const bool isWon = clash.IsJoined();
    data.Reset();
    return isWon;
  };
  EXPECT_TRUE(isWonWith(50, 50, true));
  EXPECT_FALSE(isWonWith(50, 50, false));
  // Being earlier doesn't help at 0: without a point the round is lost.
  EXPECT_FALSE(isWonWith(0, 0, true));
  EXPECT_TRUE(isWonWith(51, 50, false));
}

TEST_F(ChampionsClashTest, OpponentsKeepUpWithThePlayer) {
  clash.JoinActivity(gift);
  // Stops at 590 seconds, ten short of the round's end, so that all scores still belong to stage
  // 1.
  for (int second = 0; second < 590; ++second) {
    // From second 0 to 585 that is 66 times 15, or 990 points. The opponent must then lie between
    // 330 and 1485.
    if (second % 9 == 0) clash.AddSelfScore(15);  // 100 in a minute
    Pass(1);
  }
  const int own = Score(1), other = Score(2);
  EXPECT_GT(other, own / 3);
  EXPECT_LT(other, own * 3 / 2);
  for (int position = 3; position <= 8; ++position) EXPECT_GT(Score(position), 200) << position;
  clash.OnLevelEnds(LevelEnd::Failed);
  EXPECT_TRUE(clash.IsSelfStall());
}

// What it brings is the player's alone, as with a hard level.
TEST_F(ChampionsClashTest, ALevelToBeWonAtTheFirstTryDoesntHelpTheOpponents) {
  const tests::Topics topics(R"({"poster-9zuo2p4nj": {"switch": true, "openlevel_daily": 2}})");
  clash.JoinActivity(gift);
  // Gives the opponent 10 points and returns by how much his score really rose, which need not be
  // 10. The two results are compared with each other and not with a fixed number.
  const auto scored = [this] {
    const int before = Score(2);
    static_cast<IChampionsClashRobotContext&>(clash).AddRobotScore(clash.GetPlayerAt(2).PlayerId(), 10);
    return Score(2) - before;
  };
  const int usual = scored();
  user().MaxLevel = 7001;
  // Two completed levels match the openlevel_daily of 2 in the topic above.
  for (int i = 0; i < 2; ++i) level::OneHitWinManager::Instance().OnGameComplete();
  int number = 7001;
  // Loads a level under the current number and asks whether it is one to be won at the first try.
  // The loop below counts up from 7001 until the answer is yes.
  const auto isTheOne = [&] {
    const std::string source = "moves 9\ntarget red 9\ncolors red green blue\nboard\n. . .\n";
    level::LevelManager::Instance().SetLevel(level::MakeLevel(config::ParseLevel(source), number));
    return level::OneHitWinManager::Instance().IsOneHitWinLevel();
  };
  while (!isTheOne()) ++number;
  EXPECT_EQ(scored(), usual);
}

TEST_F(ChampionsClashTest, SpecialPiecesScore) {
  clash.JoinActivity(gift);
  // A board, the piece to be swiped to the right onto its neighbour, and the base score of the
  // first entry this must bring.
  struct Case {
    const char* board;
    int row, col, score;
  };
  const Case cases[] = {
      {"r g b y r\ng B V r g\nb y r g b\ny r g b y\n", 1, 1, 50},
      {"r g b y r\ng H V r g\nb y r g b\ny r g b y\n", 1, 1, 25},
      {"r g b y r\ng B B r g\nb y r g b\ny r g b y\n", 1, 1, 100},
  };
  for (const Case& one : cases) {
    tests::BoardGame game(tests::PlainLevel(one.board));
    clash.OnLevelBegins();
    const int before = Score(1);
    game.Swipe(one.row, one.col, board::Direction::Right);
    // Pieces that fall and match afterwards may add to it, so the total is only a lower bound. The
    // exact value is checked on the first entry of the queue.
    EXPECT_GE(Score(1) - before, one.score) << one.board;
    ChampionsClashScoreEntry entry;
    ASSERT_TRUE(clash.Scores().TryDequeueScoreEntry(entry));
    EXPECT_EQ(entry.baseScore, one.score);
  }
  tests::BoardGame game(tests::PlainLevel(cases[0].board));
  // The same board brought 50 points above. Only the number of the opened level differs, and it
  // has to be set before the level begins.
  level::LevelManager::Instance().OpenLevel = 700801;
  clash.OnLevelBegins();
  const int before = Score(1);
  game.Swipe(1, 1, board::Direction::Right);
  EXPECT_EQ(Score(1), before) << "the levels of a house can be played again and again";
}

TEST_F(ChampionsClashTest, OfTwoLollipopsAtWorkBothScoreToTheirEnd) {
  using core::EventDispatcher;
  clash.JoinActivity(gift);
  tests::BoardGame game(tests::PlainLevel("r g b y r\ng b r g b\nb y r g b\ny r g b y\n"));
  clash.OnLevelBegins();
  const int before = Score(1), plain = int(board::EffectType::SameColorBase);
  // Both are begun before either has reached a piece, so two are at work at once.
  for (const int row : {1, 2}) EventDispatcher::Notify(board::event::LollipopBegins, plain, &game.At(row, 1));
  // One piece is reached and one lollipop ends, in that order. The second call still scores
  // because one is left; the third finds none, and the score stays at 2.
  const auto reach = [&] {
    EventDispatcher::Notify(board::event::LollipopReaches, plain, 1, 1);
    EventDispatcher::Notify(board::event::LollipopEnds);
    return Score(1) - before;
  };
  EXPECT_EQ(reach(), 1);
  EXPECT_EQ(reach(), 2);
  EXPECT_EQ(reach(), 2);
}

// Without a connection nobody settles the stage.
TEST_F(ChampionsClashTest, AfterItsStageIsOverNothingCounts) {
  clash.JoinActivity(gift);
  // Longer than the three minutes of grace, so the round's clock is running by now.
  Pass(200);
  phone.isOnline = false;
  user().AppTimeIsValid = false;
  // The clock is set without a Check, so the stage is long over but has not been settled. A score
  // now has to be refused by its time alone.
  user().AppTime = user().AppTime.Get().AddSeconds(86400);
  tests::BoardGame game(tests::PlainLevel("r g b y r\ng B V r g\nb y r g b\ny r g b y\n"));
  clash.OnLevelBegins();
  const int before = Score(1);
  game.Swipe(1, 1, board::Direction::Right);
  EXPECT_EQ(Score(1), before);
}

TEST_F(ChampionsClashTest, AfterALostLevelNothingCounts) {
  clash.JoinActivity(gift);
  // The round itself is still on and the player still in it. Only the lost level stands in the
  // way, and beginning another doesn't change that.
  clash.OnLevelEnds(LevelEnd::Failed);
  tests::BoardGame game(tests::PlainLevel("r g b y r\ng B V r g\nb y r g b\ny r g b y\n"));
  clash.OnLevelBegins();
  const int before = Score(1);
  game.Swipe(1, 1, board::Direction::Right);
  EXPECT_EQ(Score(1), before);
}

TEST_F(ChampionsClashTest, TheBonusOfAWonLevelFliesWithTheRest) {
  clash.JoinActivity(gift);
  tests::BoardGame game(tests::PlainLevel("r g b y r\ng H V r g\nb y r g b\ny r g b y\n"));
  clash.OnLevelBegins();
  game.Swipe(1, 1, board::Direction::Right);
  level::LevelManager::Instance().State = board::CurLevelState::Win;
  clash.SyncRealData();
  // What is on show at the moment of the win, before the bonus is added.
  const int atTheWin = clash.CurrentCollectNum();
  core::EventDispatcher::Notify(board::event::BonusSkipped);
  EXPECT_GT(clash.CurrentCollectNum(), atTheWin);
  // Nothing may be left behind: the number on show has to catch up with the real score.
  EXPECT_EQ(clash.CurrentCollectNum(), Score(1));
  // The level manager is shared, so the won state must not reach the next test.
  level::LevelManager::Instance().State = board::CurLevelState::None;
}

// What has brought the first points is seen to its end.
TEST_F(ChampionsClashTest, ItsBannerIsExplainedAfterTheFirstPointsOnceTheBoardRests) {
  clash.JoinActivity(gift);
  clash.OnFinishGuide(ChampionsClashGuideStep::GuideFinalStage);
  UICtrlChampionsClashGameBanner::OpenUI();
  Wait(1);
  // Sends one event and tells whether a guide is on show right after it. The three calls below
  // build on each other, so their order counts.
  const auto isExplainedAfter = [](const core::Event<>& event) {
    core::EventDispatcher::Notify(event);
    return ui::CommonGuideHelper::IsGuiding();
  };
  EXPECT_FALSE(isExplainedAfter(board::event::OneStepHasStabled));
  // The points alone only make the guide due. It starts with the next event that says the board
  // has come to rest.
  EXPECT_FALSE(isExplainedAfter(events::event::OnChampionsClashCheckGuideInGame));
  EXPECT_TRUE(isExplainedAfter(board::event::OneStepHasStabled));
}

TEST(ChampionsClashBannerTest, LeansToWhoIsAhead) {
  // Takes just the two scores, so no banner has to be open. 0.5 is the middle; a lead of 1000
  // gives 0.75, and beyond that it stops at 0.8 for the player and 0.2 for the opponent.
  const auto progress = UICtrlChampionsClashGameBanner::ProgressOf;
  EXPECT_FLOAT_EQ(progress(0, 0), 0.5f);
  EXPECT_FLOAT_EQ(progress(1000, 0), 0.75f);
  EXPECT_FLOAT_EQ(progress(3000, 0), 0.8f);
  EXPECT_FLOAT_EQ(progress(0, 5000), 0.2f);
}

}  // namespace
