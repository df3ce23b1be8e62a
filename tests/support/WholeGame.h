#pragma once
// The whole game as a player has it, unseen: it starts, is played by taps and moves, and ends.
//
//   struct ShopTest : tests::WholeGame {};
//   TEST_F(ShopTest, ...) {
//     ASSERT_TRUE(EnterLevel(1));
//     End();
//     Start();                          // the program ends and starts again
#include <gtest/gtest.h>

#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "support/TemporaryFolder.h"

namespace tests {

struct WholeGame : testing::Test {
  explicit WholeGame(bool leadsHome = true, int maxLevel = 1);  // a player of their own
  ~WholeGame() override;

  static void Start(bool leadsHome);  // until home or a level is there
  static void End();
  static void SetMaxLevel(int level);  // before a start

  template <class Condition>
  static bool Comes(Condition condition) {
    constexpr double kPatience = 60;  // real seconds: the database opens beside the steps, and a cloud may not answer
    const double end = engine::Time::Real() + kPatience;
    while (!engine::Loop::RunUntil(condition, 10'000))
      if (engine::Time::Real() > end) return false;
    return true;
  }
  static bool IsAtHome();
  static bool LevelBegins(int number);  // the first move may be made
  static bool EnterLevel(int number);   // from home
  static void Move();                   // one, once the board rests; nothing when none can be made any more

  TemporaryFolder folder;
};

}  // namespace tests
