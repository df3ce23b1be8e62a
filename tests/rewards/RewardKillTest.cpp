// Whenever the process is killed - right after a grant, in mid-flight, as something lands, during a refill -
// the player has all that was given, once.
#include "core/names/CommonSourceAlias.h"
#include "rewards/BackpackManager.h"
#include "rewards/DelayRewardManager.h"
#include "rewards/lives/LifeManager.h"
#include "rewards/RewardManager.h"
#include "rewards/RewardReplaceData.h"
#include "support/KilledProcess.h"
#include "support/Player.h"

namespace {

using namespace rewards;
using player::User;

constexpr char kWay[] = "test";
constexpr int kFirstCoins = 2000, kCoins = 50, kRefill = 300;

// How many gifts were given and refills bought, as the same moment has kept it.
storage::StorageField<int>& Gifts() { return RewardReplaceData::Instance().WaterRaceRewardCount; }
storage::StorageField<int>& Refills() { return RewardReplaceData::Instance().WaterRaceDragonNestCoinCount; }

std::string Missing() {
  const int coins = User::Instance().Gems - (kFirstCoins + kCoins * Gifts() - kRefill * Refills());
  const int hammers =
      BackpackManager::Instance().GetBackpackItemCount(BoostProductId::HammerMallet) - int(Gifts());
  return std::to_string(coins) + " coins, " + std::to_string(hammers) + " hammers";
}

void GiveAndLand(int number) {
  RewardManager& rewards = RewardManager::Instance();
  const RewardList gift{{BoostProductId::Coin, kCoins}, {BoostProductId::HammerMallet, 1}};
  static RewardList flying;
  if (number % 3 == 0) DelayRewardManager::Instance().Land(flying);  // one from before
  flying = rewards.SendReward(gift, kWay, {.delay = number % 2 == 0});
  Gifts() += 1;
  if (number % 8 != 0) return;
  User& user = User::Instance();
  user.Lives = 1;
  if (!user.SpendGems(kRefill, core::CommonSourceAlias::AddLife)) return;
  LifeManager::Instance().LivesToFull("coins");
  Refills() += 1;
}

TEST(RewardKillTest, DISABLED_Play) {
  if (!tests::KilledProcess::Begin()) return;
  tests::LoadRewardTables();
  tests::StartPlayer();
  tests::KilledProcess::Log(Missing());
  for (int i = 1;; ++i) {
    GiveAndLand(i);
    tests::KilledProcess::PassStep();
  }
}

TEST(RewardKillTest, NothingIsLostOrPaidTwice) {
  tests::KilledProcess::KillAgainAndAgain(
      {.test = "RewardKillTest.DISABLED_Play", .count = 8, .shortest = 0.1, .longest = 1.8},
      [](int, const auto& lines) { EXPECT_EQ(lines[0], "0 coins, 0 hammers"); });
}

}  // namespace
