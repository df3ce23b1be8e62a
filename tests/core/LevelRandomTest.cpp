/*
 * Checks the number sequence that LevelRandom draws from a seed, and the ranges of its whole and
 * fractional draws.
 */
#include "core/LevelRandom.h"

#include <limits>

#include "support/BoardGame.h"

namespace tests {
namespace {

// Level files with a seed and recorded games count on these very numbers.
TEST(LevelRandomTest, GivesTheSameNumbersEverywhere) {
  core::LevelRandom random(0);
  EXPECT_EQ(random.Next(), 1559595546);
  EXPECT_EQ(random.Next(), 1755192844);
  // The sign of a seed is ignored. The smallest int has no positive counterpart, so it acts as the
  // largest.
  EXPECT_EQ(core::LevelRandom(-5).Next(), core::LevelRandom(5).Next());
  EXPECT_EQ(core::LevelRandom(std::numeric_limits<int>::min()).Next(),
            core::LevelRandom(std::numeric_limits<int>::max()).Next());
}

TEST(LevelRandomTest, StaysInItsRange) {
  core::LevelRandom random(42);
  // With only five possible values, 2000 draws practically must hit both ends.
  bool low = false, high = false;
  for (int i = 0; i < 2000; ++i) {
    const int drawn = random.Next(-2, 3);
    EXPECT_TRUE(drawn >= -2 && drawn < 3);
    low |= drawn == -2;
    high |= drawn == 2;
    const float part = random.Next(0.0f, 1.0f);
    EXPECT_TRUE(part >= 0 && part < 1);
  }
  EXPECT_TRUE(low && high);
  // An empty range gives its lower bound.
  EXPECT_EQ(random.Next(4, 4), 4);
}

}  // namespace
}  // namespace tests
