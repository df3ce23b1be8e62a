// Races against simulated rivals: a toy one shows what the next costs, and that each is decided once.
#include "activities/race/RacePace.h"

#include "activities/race/Race.h"
#include "core/utils/Random.h"

#include <gtest/gtest.h>

namespace {

using namespace activities;
using core::Utils::RandomRange;

// Three rivals in three rounds of ten minutes, after each of which the last one is out.
struct ToyRace : Race {
  // The player comes first and has no due time, as nobody simulates him; the rivals score first
  // after 60, 90 and 200 seconds.
  std::vector<Racer> field{{}, {.due = 60}, {.due = 90}, {.due = 200}};
  RaceRound round{1, 601};
  int roundsDecided = 0, result = 0;

  // Hands out a copy: what Gain and Decide change is seen only by asking again.
  std::vector<Racer> Field() const override { return field; }
  RaceRound Round() const override { return round; }
  bool HasResult() const override { return result > 0; }
  bool Gain(int racer, int64_t at) override {
    Racer& robot = field[size_t(racer)];
    EXPECT_FALSE(robot.isOut);
    EXPECT_GT(at, robot.reachedAt);
    EXPECT_LT(at, round.end);
    robot.score += 10;
    robot.reachedAt = at;
    // The next gain lies later than this one, so catching up always gets on.
    robot.due = at + RandomRange(20, 200);
    return true;
  }
  void Decide(const std::vector<int>& places) override {
    field[size_t(places.back())].isOut = true;
    // Holds the number of the round, and so stays above zero until the test has shown it and sets
    // it back.
    result = ++roundsDecided;
    // The next round starts where the last one ended, not at the present time, so a night of
    // 30,000 seconds can outlast all three.
    round = roundsDecided < 3 ? RaceRound{round.end, round.end + 600} : RaceRound{};
  }
};

TEST(RaceTest, ManyRacesWithNightsAndMovedClocksAreDecidedOnceEach) {
  for (int race = 0; race < 1000; ++race) {
    ToyRace toy;
    int64_t now = 1;
    int shown = 0;
    // After the third round there is no race, but its result still has to be shown; without the
    // second condition the count could end at 2.
    while (toy.IsRacing() || toy.result > 0) {
      const int what = RandomRange(0, 20);
      now += what == 0 ? 30'000 : what == 1 ? -RandomRange(1, 50) : RandomRange(1, 90);
      toy.CatchUp(now);
      if (toy.result == 0 || RandomRange(0, 3) > 0) continue;
      EXPECT_EQ(toy.result, ++shown) << "the next round waits until this one was shown";
      toy.result = 0;
    }
    EXPECT_EQ(shown, 3);
    EXPECT_EQ(std::ranges::count_if(toy.field, &Racer::isOut), 3);
  }
}

TEST(RaceTest, TheClockCannotProlongIt) {
  ToyRace toy;
  toy.round = {10'000, 10'600};
  toy.CatchUp(9'990);
  EXPECT_EQ(toy.result, 0) << "clocks are put right by some seconds";
  // 5,000 seconds before the start is no small correction any more, so the round is decided at
  // once.
  toy.CatchUp(5'000);
  EXPECT_EQ(toy.result, 1);
}

TEST(RaceTest, OfEqualOnesTheEarlierIsAheadAndThePlayerOfThose) {
  ToyRace toy;
  toy.field = {{10, 50}, {10, 40}, {10, 50}, {30, 90}};
  // 3 has the most points, 1 reached its 10 at 40, and 0 and 2 are equal in both, so the player
  // goes first.
  EXPECT_EQ(toy.Places(), (std::vector{3, 1, 0, 2}));
  toy.field[3].isOut = true;
  EXPECT_EQ(toy.PlaceOf(0), 2);
  // Place 0 means out, and those behind move up: the player was third and is now second.
  EXPECT_EQ(toy.PlaceOf(3), 0);
}

TEST(RaceTest, RivalsKeepThePlayersPaceWithinTheirBounds) {
  const RivalPace pace{.score = {10, 20}, .seconds = {120, 600}, .ratio = {0.8f, 1}};
  RaceSelfData self;
  RivalGain first = pace.NextGain(self, 1, true);
  // No level has been won yet, so the bounds must do: 60 and 180 are half and one and a half times
  // the 120.
  EXPECT_GE(first.seconds, 60);
  EXPECT_LT(first.seconds, 180);
  EXPECT_GE(first.score, 10);

  const int times[] = {30, 10, 150, 170, 160, 155}, scores[] = {1000, 40, 40, 40, 40, 40};
  int64_t now = 1;
  for (int i = 0; i < 6; ++i) {
    self.OnLevelBegins(now);
    self.OnLevelWon(scores[i], now += times[i]);
  }
  // Of all six times the middle ones are 150 and 155, which gives 152 in whole numbers. The last
  // five alone would give 155.
  EXPECT_EQ(self.MedianTime(), 152);
  EXPECT_EQ(self.AverageScore(), 40) << "of the last five";
  for (int i = 0; i < 20; ++i) {
    const RivalGain next = pace.NextGain(self, 1, false);
    EXPECT_EQ(next.seconds, 152);
    // 0.8 times the average of 40. The bounds of 10 and 20 no longer hold the score down.
    EXPECT_GE(next.score, 32);
    EXPECT_LE(next.score, 40);
  }
}

TEST(RaceTest, BoundsFromOutsideThatMakeNoSenseCountAsMissing) {
  const Bounds<int> usual{3, 4};
  // Only two positive numbers in rising order are taken; otherwise both usual bounds stand in,
  // recognizable by their 3.
  struct {
    std::vector<int> pair;
    int lowest;
  } const cases[] = {{{10, 20}, 10}, {{20, 10}, 3}, {{10}, 3},     {{}, 3},
                     {{0, 0}, 3},    {{-5, 10}, 3}, {{1, 2, 3}, 3}};
  struct Config : storage::Record {
    storage::StorageList<int> pair{this, "pair", 1};
  };
  for (const auto& one : cases) {
    Config config;
    for (int number : one.pair) config.pair.Add(number);
    EXPECT_EQ(Bounds<int>::Of(config.pair, usual).lowest, one.lowest) << testing::PrintToString(one.pair);
  }
}

}  // namespace
