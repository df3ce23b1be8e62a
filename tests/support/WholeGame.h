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
#include "support/TemporaryFolder.h"

namespace tests {

struct WholeGame : testing::Test {
  explicit WholeGame(bool leadsHome = true, int maxLevel = 1);  // a player of their own
  ~WholeGame() override;

  // Who starts many processes names a file here: the first one keeps there what it has read, for the others.
  static constexpr char kContentFile[] = "MATCH3_CONTENT_READ";
  static void Start(bool leadsHome);  // until home or a level is there
  static void End();
  static void SetMaxLevel(int level);  // before a start

  template <class Condition>
  static bool Comes(Condition condition) {
    return engine::Loop::RunUntil(condition, 1'000'000);  // the database opens beside the steps
  }
  static bool IsAtHome();
  static bool LevelBegins(int number);  // the first move may be made
  static bool EnterLevel(int number);   // from home
  static void Move();                   // one, once the board rests; nothing when none can be made any more

  TemporaryFolder folder;
};

}  // namespace tests
