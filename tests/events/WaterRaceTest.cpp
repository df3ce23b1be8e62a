// The water race: twelve regattas in a row, the boxes on the islands, and what becomes of them meanwhile.
#include "events/waterrace/WaterRaceActivityManager.h"

#include "cards/CollectCardsData.h"
#include "config/ContentSource.h"
#include "core/utils/Random.h"
#include "events/waterrace/WaterRaceWindows.h"
#include "level/windows/before/UICtrlMenuPlay.h"
#include "level/windows/LevelPopups.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/RewardManager.h"
#include "support/Content.h"
#include "support/OpeningOf.h"
#include "support/Phone.h"
#include "support/TimedEvents.h"
#include "support/Topics.h"
#include "ui/popups/UICtrlCommonConfirmTip.h"

namespace {

using namespace events;
using app::ENState;
using core::DateTime;
using core::Utils::RandomRange;

// The fixture drives the one shared race and its data, so every test starts by putting the player
// and the clock into a known state. Tables and clock come before Begin, which then finds the event
// just at its opening.
struct WaterRaceTest : tests::TimedEvents {
  tests::Phone phone;
  tests::Topics topics{tests::ReadContent("settings/RemoteTopics.json")};
  WaterRaceActivityManager& race = WaterRaceActivityManager::Instance();
  WaterRaceData& data = WaterRaceData::Instance();

  // Others names further tables that a derived fixture needs. They are loaded after the five of
  // the base and before Begin.
  explicit WaterRaceTest(std::initializer_list<const char*> others = {})
      : TimedEvents({"HeadIconChooseTable", "RobotHeadIconTable", "TimeSyntaxActivityConfigTable",
                     "PosterWaterRaceTable", "WaterRaceRankTable"}) {
    tests::LoadTables(others);
    user().MaxLevel = 60;
    user().FixAppTime(tests::OpeningOf(race));
    Begin();
  }

  // No level is played here: the race is only told what it hears around a won one, in this order.
  // That makes a win instant on the test's clock, so the rivals get no time to sail unless a test
  // passes it.
  void WinLevel() {
    race.OnLevelBegins();
    race.SyncRealData();
    race.SyncTempData();
  }
  void WinRegatta() {
    // Goal is asked once, at the start, so the wins made in the loop can't change how many are
    // still to come.
    for (int level = race.Goal(); level > 0; --level) WinLevel();
  }
  // Sums only the coins of a bundle, since the tests compare the result with Gems. Rewards of
  // other kinds add 0, and a bundle without coins gives 0.
  static int CoinsOf(int bundle) {
    int coins = 0;
    for (const rewards::RewardData& reward : rewards::RewardManager::Instance().GetRewardBundle(bundle))
      coins += reward.IsCoin() ? reward.rewardNum : 0;
    return coins;
  }
};

// Follows one regatta through its pages: the box page, the progress page with its five rows, the
// win, the prize and the box page again. The win takes no time on the clock, so the player is
// surely first.
TEST_F(WaterRaceTest, AWonRegattaLeadsToThePrizeAndTheNextBuoy) {
  race.Open("icon");
  Wait(2);
  ASSERT_TRUE(UICtrlWaterRaceBoxReward::UICtrl());
  Click("PlayBtn");
  Wait(4);
  ASSERT_TRUE(UICtrlWaterRaceProgress::UICtrl());
  EXPECT_EQ(race.Progress().rows.size(), 5u);
  UICtrlWaterRaceProgress::CloseUI();
  Wait(1);

  // Noted only after the first pages are closed, so that the difference at the end is the prize of
  // this regatta alone.
  const int coins = user().Gems;
  GoTo(ENState::enGamePlay);
  WinRegatta();
  EXPECT_EQ(race.Progress().step, RaceStep::Decided);
  EXPECT_EQ(race.Progress().place, 1);
  GoTo(ENState::enMain);
  Wait(4);
  ASSERT_TRUE(UICtrlWaterRaceProgress::UICtrl());
  TapOnceThere("PlayBtn");
  TapOnceThere("NormalBtn");
  Wait(6);
  EXPECT_EQ(user().Gems, coins + CoinsOf(1101));
  ASSERT_TRUE(UICtrlWaterRaceBoxReward::UICtrl()) << "his figure jumps to the next buoy";
  // The page that has just opened must have used up the jump, otherwise it would be shown again
  // later.
  EXPECT_FALSE(race.IsJumpDue());
  EXPECT_EQ(user().WaterRaceWinCount, 1);
}

// The level's card opens the race, and the race's PlayBtn must bring back that same card, not add
// a second one. A second card would only show once the first is closed, hence the last wait and
// check.
TEST_F(WaterRaceTest, WhoLooksAtItFromALevelsCardAndPlaysOnSeesThatCardOnce) {
  const auto level = config::EncodeContent("levels/000060.txt", tests::ReadContent("levels/000060.txt"));
  // The content of level 60 is registered as built in, so that the card for it can be opened in
  // the test.
  engine::Content::AddBuiltIn(level.name, level.bytes);
  // A card that exists but is inactive doesn't count as there; both conditions are needed.
  const auto isCardThere = [] {
    const auto* card = level::UICtrlMenuPlayBase::UICtrl();
    return card && card->IsActive();
  };
  race.Start([] {});
  Wait(4);
  ASSERT_EQ(race.Progress().step, RaceStep::Running);
  core::EventDispatcher::Notify(ui::event::AutoUIPopCheckClear);
  // Takes away whatever Start has put on the screen, so the card of the level is opened on an
  // empty one.
  ui::GUIManager::Instance().CloseAllUI();
  level::OpenLevelStart(60);
  Wait(1);
  ASSERT_TRUE(activities::OpenFromLevelCard(race));
  Wait(2);
  ASSERT_TRUE(UICtrlWaterRaceProgress::UICtrl());
  Click("PlayBtn");
  Wait(3);
  ASSERT_TRUE(isCardThere());
  level::UICtrlMenuPlayBase::CloseUI();
  Wait(3);
  EXPECT_FALSE(isCardThere());
}

// The other event's tip is queued before the return to the main state, so it is the first to show.
// Closing it doesn't bring the invitation at once; the next Check does.
TEST_F(WaterRaceTest, ItsInvitationWaitsBehindOtherEventsResults) {
  GoTo(ENState::enGamePlay);
  WinLevel();
  ui::AutoPopUIManager::Instance().OpenUI<ui::UICtrlCommonConfirmTip>(
      ui::UIPopDefinitionEnum::TENNISDUEL_COMPLETE);
  GoTo(ENState::enMain);
  Wait(2);
  EXPECT_TRUE(ui::UICtrlCommonConfirmTip::UICtrl());
  EXPECT_FALSE(UICtrlWaterRaceBoxReward::UICtrl());
  ui::UICtrlCommonConfirmTip::CloseUI();
  Wait(1);
  EXPECT_FALSE(UICtrlWaterRaceBoxReward::UICtrl()) << "that was enough for now";
  Check();
  Wait(1);
  EXPECT_TRUE(UICtrlWaterRaceBoxReward::UICtrl());
}

TEST_F(WaterRaceTest, TheBoxOfAnIslandPaysAsItOpens) {
  GoTo(ENState::enGamePlay);
  // Three wins are needed for the first box. The first two results are marked as seen by hand, and
  // only the third goes through its pages.
  for (int regatta = 1; regatta <= 3; ++regatta) {
    // Pays what the first two regattas left pending. Otherwise their prizes would arrive later and
    // spoil the sum, which expects one prize and one box.
    if (regatta == 3) rewards::DelayRewardManager::Instance().CheckSettle();
    data.raceResult->place = 0;  // seen
    ASSERT_TRUE(race.Start([] {}));
    WinRegatta();
  }
  const int coins = user().Gems;
  const int ofPlace = CoinsOf(race.PrizesOfPlaces().front()), ofBox = CoinsOf(race.Boxes().front().prize);
  // With a box that holds no coins the last check would pass even if the box were never paid.
  ASSERT_GT(ofBox, 0);
  GoTo(ENState::enMain);
  Wait(4);
  TapOnceThere("PlayBtn");
  TapOnceThere("NormalBtn");
  // The prize may or may not have arrived by now, so this is only an upper limit: coins of the box
  // would exceed it.
  EXPECT_LE(user().Gems, coins + ofPlace) << "the box is still shut";
  Wait(12);
  EXPECT_EQ(user().Gems, coins + ofPlace + ofBox);
}

// The game ends and begins anew between a win, its page, the prize and the jump.
TEST_F(WaterRaceTest, TwelveWinsPayEachPrizeAndEachBoxOnce) {
  // Stops the device's clock at the ticks of the app's time, read as UTC, so that both agree
  // whenever the game starts anew.
  const core::StoppedClock device(DateTime::FromTicks(user().AppTime.Get().Ticks(), core::DateTimeKind::Utc));
  // Starts anew only when the draw is 0, so the restarts fall at varying ones of the four points
  // in each regatta. The settling afterwards pays what was pending; a prize paid twice would show
  // in the final sum.
  const auto mayStartAnew = [] {
    if (RandomRange(0, 2) > 0) return;
    StartAnew();
    rewards::DelayRewardManager::Instance().CheckSettle();
  };
  int coins = user().Gems;
  for (int regatta = 1; regatta <= 12; ++regatta) {
    ASSERT_TRUE(race.Start([] {}));
    ASSERT_EQ(race.Progress().step, RaceStep::Running) << regatta;
    // Kept from before the win, so the sum counts what was promised while the regatta ran.
    const std::vector<int> prizes = race.PrizesOfPlaces();
    mayStartAnew();
    WinRegatta();
    ASSERT_EQ(race.Progress().step, RaceStep::Decided) << regatta;
    mayStartAnew();
    // Places count from 1 and the list from 0, so place 1 reads prizes[0]. A place of 0 would make
    // at() throw instead of reading a wrong prize.
    coins += CoinsOf(prizes.at(size_t(race.Progress().place) - 1));
    // Every third win opens a box: regatta 3 pays box 0, regatta 6 box 1 and regatta 12 box 3.
    if (regatta % 3 == 0) coins += CoinsOf(race.Boxes().at(size_t(regatta / 3) - 1).prize);
    EXPECT_EQ(user().WaterRaceWinCount, regatta);
    data.raceResult->place = 0;  // seen
    mayStartAnew();
    // TakeJump gives the number of the island reached, or 0 when there is none: 5 wins give 0, 6
    // give 2. It is taken in every round, so that no jump is left for the next.
    EXPECT_EQ(race.TakeJump(), regatta % 3 == 0 ? regatta / 3 : 0);
    mayStartAnew();
  }
  // One more start collects whatever is still pending, so the total is compared only when nothing
  // more can come.
  StartAnew();
  rewards::DelayRewardManager::Instance().CheckSettle();
  EXPECT_EQ(user().Gems, coins);
  EXPECT_FALSE(race.IsOpen()) << "all is won";
}

struct WaterRaceWithAlbumTest : WaterRaceTest {
  cards::CollectCardsData& album = cards::CollectCardsData::Instance();
  WaterRaceWithAlbumTest()
      : WaterRaceTest({"TimeActivityExtendTable", "CollectCardTable", "CollectCardBookTable",
                       "CollectCardPackTable", "CollectCardGuaranteedTable", "CollectCardActiveLayerTable",
                       "RewardReplaceTable"}) {
    album.IsAlertFirstOpen = true;
  }
  // Counts only the packs whose origin is the race, so packs from elsewhere can't be taken for its
  // prizes.
  int PacksOfRace() const {
    return int(std::ranges::count_if(album.packList.List(),
                                     [](const auto& pack) { return pack->formWay.Get() == "WaterRace"; }));
  }
  // As first; whether its prize was to bring a pack, and did.
  std::pair<bool, bool> Win() {
    // Wins one regatta and returns the promise and the delivery as a pair. The promise is read
    // before the win, and the number of packs is compared before and after it; the wait lets the
    // prize arrive. A pack promised but not given is {true, false}, which matches neither expected
    // value.
    EXPECT_TRUE(race.Start([] {}));
    const rewards::RewardList promised = race.RewardsOf(race.PrizesOfPlaces().front());
    const int before = PacksOfRace();
    WinRegatta();
    EXPECT_EQ(race.Progress().place, 1);
    data.raceResult->place = 0;  // seen
    Wait(3);
    return {std::ranges::any_of(promised, &rewards::RewardData::IsCardPack), PacksOfRace() > before};
  }
};

TEST_F(WaterRaceWithAlbumTest, ThreePacksAreEnoughForOneOpening) {
  const std::pair kWithPack{true, true}, kWithout{false, false};
  GoTo(ENState::enGamePlay);
  // Regattas 1 to 3 must promise and bring a pack, 4 and 5 must do neither. The limit has to hold
  // in what is shown as well as in what is paid.
  for (int regatta = 1; regatta <= 5; ++regatta)
    EXPECT_EQ(Win(), regatta <= 3 ? kWithPack : kWithout) << regatta;
  GoTo(ENState::enMain);
  // One second beyond the end, then on to the next opening counted from there. The first step
  // closes the old event and Check opens the new one, which must start with a fresh count of
  // packs.
  Pass(int(race.RemainTime()) + 1);
  user().FixAppTime(tests::OpeningOf(race, user().AppTime));
  Pass(1);  // it closes
  Check();  // ... and opens again
  GoTo(ENState::enGamePlay);
  EXPECT_EQ(Win(), kWithPack) << "in the next opening";
}

// Wins made offline are kept, but the step stays Running until the phone is online. The place then
// goes by when he arrived, not by when the result was confirmed: seven hours later he is still
// first.
TEST_F(WaterRaceTest, OfflineLevelsCountAndTheResultWaitsForThePhone) {
  race.Start([] {});
  phone.isOnline = false;
  WinRegatta();
  EXPECT_EQ(race.Progress().step, RaceStep::Running);
  Pass(7 * 3600);  // the others arrive much later than he did
  phone.isOnline = true;
  Pass(1);
  EXPECT_EQ(race.Progress().step, RaceStep::Decided);
  EXPECT_EQ(race.Progress().place, 1);
  data.raceResult->place = 0;
  phone.isOnline = false;
  // The old result is marked as seen, so the missing connection is what keeps a new regatta from
  // starting.
  EXPECT_FALSE(race.Start([] {}));
}

// After two days three others have arrived, so his place is beyond the three that have prizes. A
// loss leaves the win count at 0, and the next Start repeats the regatta instead of moving on.
TEST_F(WaterRaceTest, WhoeverIsAwayForLongFindsItLost) {
  race.Start([] {});
  WinLevel();
  Pass(2 * 86400);
  ASSERT_EQ(race.Progress().step, RaceStep::Decided);
  EXPECT_GT(race.Progress().place, 3);
  EXPECT_FALSE(race.HasPrize());
  race.TakeResult(false);
  EXPECT_EQ(user().WaterRaceWinCount, 0);
  race.Start([] {});
  EXPECT_EQ(race.Progress().step, RaceStep::Running) << "the same regatta again";
}

// The clock is confirmed again and again meanwhile.
TEST_F(WaterRaceTest, ThePrizeOfOneThatTheEndCutShortIsPaidOnce) {
  race.Start([] {});
  const int coins = user().Gems;
  phone.isOnline = false;
  WinRegatta();
  // Twelve hours past the end of the event, still offline, so the win hasn't been confirmed when
  // the event is over.
  Pass(int(race.RemainTime()) + 43'200);
  phone.isOnline = true;
  // Each round is a fresh start with pending rewards settled. Four of them would add up to four
  // prizes if a start didn't know what has been paid.
  for (int start = 0; start < 4; ++start) {
    Pass(5);
    StartAnew();
    rewards::DelayRewardManager::Instance().CheckSettle();
  }
  EXPECT_EQ(user().Gems, coins + CoinsOf(1101));
  // The event stays in SETTLE although the prize is paid, since the jump hasn't been shown. Only
  // after that page is closed may the checks below lead out of it.
  EXPECT_EQ(race.State(), ActivityState::SETTLE);
  TapOnceThere("PlayBtn");
  TapOnceThere("NormalBtn");
  Wait(5);
  ASSERT_TRUE(UICtrlWaterRaceBoxReward::UICtrl()) << "his figure jumps once more";
  TapOnceThere("Close");
  Wait(2);
  for (int second = 0; second < 5; ++second) Check();
  EXPECT_NE(race.State(), ActivityState::SETTLE);
}

TEST_F(WaterRaceTest, OneThatNobodyHasWonEndsWithTheEvent) {
  Pass(int(race.RemainTime()) - 600);  // ten minutes are left
  race.Start([] {});
  WinLevel();
  // With 600 seconds left, 900 go five minutes past the end, and one second more lets the race
  // decide. He has won a level but not the regatta, so there is no prize.
  Pass(900);
  Pass(1);
  EXPECT_EQ(race.Progress().step, RaceStep::Decided);
  EXPECT_FALSE(race.HasPrize());
  race.TakeResult(true);
  Wait(2);
  for (int second = 0; second < 5; ++second) Check();
  EXPECT_FALSE(race.IsOpen());
}

TEST_F(WaterRaceTest, TheFirstEventIsEasyAndThenAFirstPlaceMakesItHarder) {
  // Sets what earlier events have left and lets Start work out the grade. The round is marked as
  // not open, so each call grades anew and the cases don't depend on each other.
  const auto gradeAfter = [&](int events, int grade, int place) {
    user().WaterRaceOpenTimes = events;
    user().WaterRaceRank = grade;
    user().WaterRaceLastRoundRank = place;
    user().WaterRaceIsOpenCurRound = false;
    race.Start([] {});
    return user().WaterRaceRank.Get();
  };
  // In the first event the grade is 0 whatever was stored. Later a first place adds one (3 to 4),
  // a second keeps it and a fourth takes one away (3 to 2), within 0 and 4.
  EXPECT_EQ(gradeAfter(1, 3, 1), 0);
  EXPECT_EQ(gradeAfter(2, 3, 1), 4);
  EXPECT_EQ(gradeAfter(2, 4, 1), 4) << "there is none above";
  EXPECT_EQ(gradeAfter(2, 3, 2), 3);
  EXPECT_EQ(gradeAfter(2, 3, 4), 2);
  EXPECT_EQ(gradeAfter(2, 0, 5), 0);
}

// ---------------------------------------------------------------- the yachts

struct WaterRaceRoundTest : testing::Test {
  static constexpr int64_t kStart = 1'800'000'000;
  WaterRaceCourse course{5};
  WaterRaceRound round;
  WaterRaceRoundTest() {
    round.Begin(course, std::vector<RacerFace>(4, {.Name = "Ada", .BadgeId = -1}), kStart);
  }

  // The type must be among the robots of the round, since the result of the search is used without
  // a check.
  const WaterRaceRobot& Of(WaterRacePlayerType type) const {
    return *std::ranges::find(round.Robots, type, &WaterRaceRobot::PlayerType);
  }
  // Makes all moves up to the given time, one robot after another. Each move is made at the moment
  // it was due, not at the end, so stage times stay exact however long the leap. A due time of 0
  // or less means there is no further move and ends that robot's loop.
  void SailUntil(int64_t time) {
    for (size_t i = 0; i < round.Robots.size(); ++i) {
      for (int64_t due = round.DueOf(i, course); due > 0 && due <= time; due = round.DueOf(i, course))
        round.GoOn(i, course, due);
    }
  }
};

// Courses are drawn anew a hundred times for each length, since the rivals' times vary. After five
// days exactly three must be there, and DRobot still short of the line.
TEST_F(WaterRaceRoundTest, TheSteadyOnesArriveInTimeAndTheFastOneNever) {
  for (int line : {3, 5, 10, 20}) {
    for (int i = 0; i < 100; ++i) {
      course.MaxStage = line;
      round.Begin(course, std::vector<RacerFace>(4), kStart);
      SailUntil(kStart + 5 * 86400);
      EXPECT_EQ(round.CountAtLine(line), 3);
      EXPECT_LT(Of(WaterRacePlayerType::DRobot).CurrentStage, line);
      // Whole minutes, rounded down: on a line of 5, an arrival after 420 seconds gives 7 and
      // passes, one after 299 gives 4 and fails.
      const int minutes = int(Of(WaterRacePlayerType::ARobot).CurStageTime - kStart) / 60;
      EXPECT_GE(minutes, line) << "a minute a stage at least";
    }
  }
}

TEST_F(WaterRaceRoundTest, TheShadowKeepsThePlayersPaceAndNeverLeadsByMuch) {
  // This refers into the robots of the round, so the round mustn't begin anew or be read from a
  // text while it is used.
  const WaterRaceRobot& shadow = Of(WaterRacePlayerType::BRobot);
  SailUntil(kStart + 600);
  EXPECT_EQ(shadow.CurrentStage, 0) << "he hasn't won a level yet";
  round.Levels.OnLevelBegins(kStart + 500);
  round.AddOwnStage(course, kStart + 600);
  SailUntil(kStart + 600 + 3600);
  // After his one won stage the shadow may be ahead by the offset and one more: with an offset of
  // 1 it would stop at 3, even with an hour to sail.
  EXPECT_EQ(shadow.CurrentStage, 1 + course.Pace.RobotBOffset + 1);
  SailUntil(kStart + 86400);
  EXPECT_EQ(shadow.CurrentStage, course.MaxStage) << "over night he sails on";
}

TEST_F(WaterRaceRoundTest, IsKeptAsAText) {
  round.Levels.OnLevelBegins(kStart + 10);
  round.AddOwnStage(course, kStart + 100);
  SailUntil(kStart + 7200);
  const std::string text = round.ToText();
  WaterRaceRound read;
  read.ReadText(text, kStart + 7200);
  EXPECT_EQ(read.ToText(), text);
  // The level began at 10 and was won at 100, so the only time known is 90 seconds, and it must
  // survive the text.
  EXPECT_EQ(read.Levels.MedianTime(), 90);

  // A head that is empty or holds no number throws. Robots are treated more gently: below, a good
  // head is followed by a short entry and one of kind 7, and both are dropped without an error.
  EXPECT_THROW(read.ReadText("", 0), config::DataError);
  EXPECT_THROW(read.ReadText("4|x|0|0|0|0|", 0), config::DataError);
  read.ReadText(text.substr(0, text.find(';')) + ";0|Ada|;7|b|c|1|0||1|1|1|1|1", 0);
  EXPECT_TRUE(read.Robots.empty()) << "what is cut short, or of a kind that nobody knows, is left out";
}

TEST(RaceBoatsTest, ThoseWhoArriveTogetherDoSoInTheOrderOfTheirPlaces) {
  // The second one has a long way, the others a short one.
  const std::vector<BoatWay> ways{{0, 14}, {13, 15}, {1, 15}, {0, 3}, {2, 2}};
  const std::vector<float> times = SailingTimes(ways, {1, 2, 0, 3, 4}, 15);
  // The times fit 0.8 plus the stages sailed over the line less one: 14 of 14 give 1.8, 3 of 14
  // about 1.01. The boat in first place has only 2 stages and would take 0.94, but is held back to
  // 0.85 of the second one's time, about 1.53.
  EXPECT_FLOAT_EQ(times[2], 1.8f);
  EXPECT_FLOAT_EQ(times[1], 1.8f * 0.85f);
  EXPECT_FLOAT_EQ(times[3], 0.8f + 3.0f / 14);
  // A line of 1 makes the line less one zero, and the second boat doesn't move at all; neither may
  // lead to an infinite time.
  for (float time : SailingTimes({{0, 1}, {0, 0}}, {0, 1}, 1)) EXPECT_TRUE(std::isfinite(time));
}

// How often players of different skill win something. Run it with --gtest_also_run_disabled_tests.
TEST_F(WaterRaceTest, DISABLED_SharesOfFirstPlaces) {
  constexpr int kRaces = 200;
  const struct {
    const char* name;
    int seconds, won, levels;  // of a level, percent at the first try, and levels in a session
  } players[] = {{"slow", 200, 55, 5}, {"ordinary", 130, 70, 6}, {"fast", 90, 85, 10}};
  for (const auto& player : players) {
    for (int grade = 0; grade <= 4; ++grade) {
      // Places 1 to 3 are his rank and 4 stands for a race he didn't finish; the others stay
      // unused.
      int places[6] = {};
      for (int i = 0; i < kRaces; ++i) {
        WaterRaceCourse course{std::vector{3, 4, 6, 8}[size_t(i) % 4],
                               *config::GameTable::WaterRaceRankTableAsset.Find(1, grade)};
        WaterRaceRound round;
        int64_t now = 1'800'000'000;
        round.Begin(course, std::vector<RacerFace>(4), now);
        // Lets the rivals sail up to now, at most one move each per pass, until nobody moves or
        // three are at the line. Taking turns keeps one of them from sailing its whole way before
        // the others.
        const auto sail = [&] {
          for (bool hasMoved = true; hasMoved && round.CountAtLine(course.MaxStage) < 3;) {
            hasMoved = false;
            for (size_t robot = 0; robot < 4; ++robot) {
              const int64_t due = round.DueOf(robot, course);
              if (due > 0 && due <= now) round.GoOn(robot, course, due), hasMoved = true;
            }
          }
        };
        // He begins somewhere within a session. With 5 levels in each and a start at 3 he plays
        // two, and the pause of some hours comes before the next.
        for (int level = RandomRange(0, player.levels); round.CurrentStage < course.MaxStage; ++level) {
          if (level % player.levels == 0) now += RandomRange(2, 6) * 3600;  // until he plays again
          round.Levels.OnLevelBegins(now);
          now += player.seconds * RandomRange(60, 140) / 100;
          // The rivals move before his own result counts, so whoever arrives during this level is
          // ahead of him.
          sail();
          if (round.CountAtLine(course.MaxStage) == 3) break;
          if (RandomRange(0, 100) < player.won) {
            round.AddOwnStage(course, now);
          } else {
            round.Levels.OnLevelLeft(now);
          }
        }
        // Having finished, he is one behind those at the line: nobody there gives 1, two give 3.
        // The rivals don't sail after his last win, so no later arrival is counted.
        ++places[1 + (round.CurrentStage < course.MaxStage ? 3 : round.CountAtLine(course.MaxStage))];
      }
      std::cout << player.name << ", grade " << grade << ": first " << places[1] * 100 / kRaces
                << " %, second " << places[2] * 100 / kRaces << " %, third " << places[3] * 100 / kRaces
                << " %\n";
    }
  }
}

}  // namespace
