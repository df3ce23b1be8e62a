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

void LoadTables(std::initializer_list<const char*> names);  // as they are in content/
void LoadRewardTables();
void StartPlayer();  // in the persistent folder: what was kept is read, and what was parked is credited
void EndPlayer();    // the process ends

class PlayerData {
 public:
  PlayerData();
  ~PlayerData();
  static player::User& user() { return player::User::Instance(); }
  static void Restart();

 private:
  TemporaryFolder m_folder;
  core::StoppedClock m_clock{core::DateTime(2026, 3, 10, 12, 0, 0, core::DateTimeKind::Utc)};
};

struct Player : testing::Test, PlayerData {};

}  // namespace tests
