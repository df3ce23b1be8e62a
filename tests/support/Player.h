#pragma once
// A player of their own, in an empty folder, with the game's tables of items and rewards:
//
//   struct RewardTest : tests::Player {};
//   TEST_F(RewardTest, GivesCoins) {
//     ...
//     Restart();                      // the process ends and starts again
//     EXPECT_EQ(user().Gems, 2100);
//   }
#include <gtest/gtest.h>

#include "core/time/DateTime.h"
#include "player/User.h"
#include "support/TemporaryFolder.h"

namespace tests {

void StartPlayer();
void EndPlayer();

struct Player : testing::Test {
  TemporaryFolder folder;
  core::StoppedClock clock{core::DateTime(2026, 3, 10, 12, 0, 0, core::DateTimeKind::Utc)};
  Player();
  ~Player() override;
  static player::User& user() { return player::User::Instance(); }
  static void Restart();
};

}  // namespace tests
