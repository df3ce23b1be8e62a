/*
 * Plays small drawn levels frame by frame and looks at what the things in them have become.
 * Drawing puts a test's rows above a shared ending, PinsLevel builds the level and lets it settle,
 * Pull and Run move it on, and Count tells how many things are in a state. What a test expects
 * depends on how long it ran before, so pulls and times belong together. The fixture also gathers
 * what the end-of-game event reports.
 */
#include "minigames/BaseMiniGamesController.h"
#include "minigames/PinsLevel.h"
#include "support/Windows.h"

namespace {

using namespace minigames;
using tests::PinsLevel;

struct PullPinsTest : tests::Windows {
  void SetUp() override {
    engine::Loop::SetLevelRuns(true);
    // The listener is bound to this fixture, and each test has a fixture of its own. TearDown has
    // to take it off again, or the next event would call into an object that is gone.
    core::EventDispatcher::AddListener(minigames::event::OnMiniGameComplicated,
                                       engine::On<&PullPinsTest::OnOver>(this));
  }
  void TearDown() override {
    engine::Loop::SetLevelRuns(false);
    core::EventDispatcher::RemoveListener(minigames::event::OnMiniGameComplicated,
                                          engine::On<&PullPinsTest::OnOver>(this));
  }
  void OnOver(bool isWon) { told.push_back(isWon); }
  std::vector<bool> told;

  template <class Thing, class State>
  static int Count(const PinsLevel& level, State state) {
    const auto things = level.All<Thing>();
    return int(std::ranges::count_if(things, [&](const Thing* thing) { return thing->State() == state; }));
  }
};

// All of these end in the same place: a pin over a chest that is too small to win.
PullPinsLevel Drawing(const char* wants, std::vector<std::string> rows) {
  PullPinsLevel level{.wants = wants, .share = 100};
  // The walls on top and at the bottom come first, then the test's rows go between them, and the
  // ending goes in just before the last row. One row of a test thus makes a level of seven: wall,
  // row, pin 9, gap, two rows of U, wall.
  level.rows = {"######", "######"};
  level.rows.insert(level.rows.begin() + 1, rows.begin(), rows.end());
  level.rows.insert(level.rows.end() - 1, {"#9999#", "#    #", "#UUUU#", "#UUUU#"});
  return level;
}

TEST_F(PullPinsTest, ThingsChangeEachOtherWhereTheyTouch) {
  const PinsLevel gold(Drawing("gold", {"#gg###", "#11###", "#ssss#", "#ssss#"}));
  const int coins = int(gold.All<Coin>().size());
  // Two cells of g make eight coins, so a cell holds four.
  EXPECT_EQ(Count<Coin>(gold, CoinType::Gold), 8);
  gold.Pull('1');
  gold.Run(0.6f);
  // Taken while gold is still spreading: more than the first eight, but not yet the whole heap.
  // Pin 9 stays in, so nothing reaches the chest and ends the run early.
  const int soon = Count<Coin>(gold, CoinType::Gold);
  EXPECT_GT(soon, 8);
  EXPECT_LT(soon, coins) << "one by one";
  gold.Run(3);
  EXPECT_EQ(Count<Coin>(gold, CoinType::Gold), coins);

  const PinsLevel fire(Drawing("fire", {"#ff###", "#ff#i#", "#11#2#", "#kk  #"}));
  fire.Pull('1');
  fire.Run(2);
  EXPECT_EQ(Count<Coal>(fire, CoalState::NotBurning), 0) << "sparks light what they fall on";
  fire.Pull('2');
  fire.Run(3);
  EXPECT_GT(Count<Coal>(fire, CoalState::WateredDown), 0) << "ice puts them out";
  EXPECT_TRUE(fire.All<Ice>().empty()) << "and is gone";
}

TEST_F(PullPinsTest, WhatHasComeInStaysAsItWasCounted) {
  const PinsLevel level(Drawing("gold", {"#ssss#", "#1111#", "#gggg#"}));
  const int silver = Count<Coin>(level, CoinType::Silver);
  // Gold goes in first and silver falls on it afterwards. Elsewhere that touch would turn silver
  // to gold; here the count of silver has to stay the same.
  level.Pull('9');
  level.Run(2);
  level.Pull('1');
  level.Run(4);
  EXPECT_EQ(level.State(), MiniGameState::Failed);
  EXPECT_EQ(Count<Coin>(level, CoinType::Silver), silver) << "one sees why it doesn't count";
}

TEST_F(PullPinsTest, APinThatIsHeldCanBePulledLater) {
  PullPinsLevel source = Drawing("gold", {"#gg#s#", "#11#2#"});
  // Pin 1 holds pin 2. The loop pulls the held pin twice, to show that a pull in vain leaves it
  // closed and still usable.
  source.locks = {{'1', '2'}};
  const PinsLevel level(source);
  for (int i = 0; i < 2; ++i) {
    level.Pull('2');
    level.Run(0.5f);
    EXPECT_EQ(level.Pin('2').State(), PinState::Close);
  }
  level.Pull('1');
  level.Run(0.5f);
  level.Pull('2');
  level.Run(0.5f);
  EXPECT_EQ(level.Pin('2').State(), PinState::Open);
}

TEST_F(PullPinsTest, ASteelPinHoldsAgainOnceItIsBack) {
  const PinsLevel level(Drawing("water", {"#wwww#", "#wwww#", "#AAAA#", "#    #", "#    #"}));
  // The pin's height is read anew at each call, and drops lower than it count as fallen.
  const auto below = [&] {
    const float shelf = level.Pin('A').GetNode().Position().y;
    return std::ranges::count_if(level.All<Water>(),
                                 [&](const Water* drop) { return drop->GetNode().Position().y < shelf; });
  };
  EXPECT_EQ(below(), 0);
  level.Pull('A');
  level.Run(0.6f);
  level.Pull('A');
  // A second for the pin to come back and for drops already on their way to get past. From then on
  // the number below must not change.
  level.Run(1);
  const auto first = below();
  EXPECT_GT(first, 0);
  level.Run(2);
  EXPECT_EQ(below(), first);
}

TEST_F(PullPinsTest, AGameEndsOnceAndTellsItTwoSecondsLater) {
  struct Case {
    const char* what;
    std::vector<std::string> rows;
    std::string order;
    MiniGameState end;
    const char* wants = "gold";
    std::string touches = "";  // what has to, before another try
  };
  const Case cases[] = {
      {"enough has arrived", {"#gggg#"}, "9", MiniGameState::Succeed},
      {"silver has arrived that had to be gold",
       {"#g##s#"},
       "9",
       MiniGameState::Failed,
       "gold",
       "pins_coin_silver"},
      {"coals have arrived cold", {"#f##k#"}, "9", MiniGameState::Failed, "fire", "pins_coal"},
      {"all lies still, and no pin is left", {"#gg###", "#x####"}, "9", MiniGameState::Failed},
      {"too little is left, though a pin is", {"#gg###", "#11###", "#xx###"}, "1", MiniGameState::Failed},
      {"so it is with water", {"#ww###", "#11###", "#xx###"}, "1", MiniGameState::Failed, "water"},
  };
  for (const Case& each : cases) {
    // The cases share one fixture, so what the case before was told has to go.
    told.clear();
    const PinsLevel level(Drawing(each.wants, each.rows));
    for (const char pin : each.order) level.Pull(pin);
    level.Run(12);
    EXPECT_EQ(level.State(), each.end) << each.what;
    if (each.end == MiniGameState::Failed) {
      EXPECT_EQ(level.Game().Lesson().touch[0], each.touches) << each.what;
    }
    // Run stops at the frame in which the game is over, so the event can't have been told yet.
    // After the wait there must be exactly one entry, {true} for a win and {false} for a loss; a
    // second telling would make the vector longer.
    EXPECT_TRUE(told.empty()) << each.what;
    Wait(5);
    EXPECT_EQ(told, std::vector{each.end == MiniGameState::Succeed}) << each.what;
  }
}

}  // namespace
