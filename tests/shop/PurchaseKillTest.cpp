// A thousand payments and more, of random outcome, late, twice and out of order, while the process is killed at any
// moment and the clock jumps: what the store's book calls paid is what the player has.
#include <array>
#include <numeric>
#include <random>

#include "rewards/BackpackManager.h"
#include "rewards/RewardManager.h"
#include "shop/wares/ShopManager.h"
#include "support/KilledProcess.h"
#include "support/Player.h"
#include "support/Purchases.h"

namespace {

using namespace shop;
using rewards::BackpackManager;
namespace BoostProductId = rewards::BoostProductId;

// Lets a process buy at random until it is killed, and compares at its next start what the player
// has with what the store's book calls confirmed. DISABLED_Play is that process: it settles what
// is open, logs the difference and the number of orders, then buys without end.
// WhatIsPaidIsHadOnce kills it again and again and reads the log. kFirstCoins has to be what a new
// player starts with, or each difference is off by the same amount.
constexpr int kFirstCoins = 2000;
constexpr int kWares[] = {101, 102, 103, 8, 9, 10};

struct Goods {
  int coins = 0, hammers = 0;
  // The book knows an order by its SKU only, so the ware is sought by it. What is bought but not
  // in kWares would be missing from the sum.
  void Add(const std::string& sku) {
    for (int id : kWares) {
      const Ware ware = ShopManager::Instance().LookUpById(id);
      if (config::GameTable::SalesSKUTableAsset.Lookup(ware->SKUIndex)->SKU != sku) continue;
      for (const auto& reward : ware->Contents) {
        if (reward.IsCoin()) coins += reward.rewardNum;
        if (reward.rewardId == BoostProductId::HammerMallet) hammers += reward.rewardNum;
      }
    }
  }
};

std::string RandomScript(std::mt19937& random) {
  constexpr const char* kWords[] = {"paid",      "paid",       "twice",  "slow 1",   "slow 3",     "declined",
                                    "cancelled", "deferred 1", "silent", "refunded", "deferred 9", "offline", "broken"};
  std::string script = "paid";
  for (int i = 0; i < 300; ++i) script += std::string(", ") + kWords[random() % std::size(kWords)];
  return script;
}

bool IsWaiting(const TrialStore& store) {
  for (const TrialOrder& order : store.Book()) {
    if (order.State == TrialOrderState::Paid || order.State == TrialOrderState::Deferred) return true;
  }
  return false;
}

// Below zero the player lacks something he paid for, above zero he has it twice: "-1000 coins, 0
// hammers" is a lost pack of 1000.
std::string Missing(const TrialStore& store) {
  Goods paid;
  for (const TrialOrder& order : store.Book()) {
    if (order.State == TrialOrderState::Confirmed) paid.Add(order.Sku);
  }
  const int coins = player::User::Instance().Gems - kFirstCoins - paid.coins;
  const int hammers =
      BackpackManager::Instance().GetBackpackItemCount(BoostProductId::HammerMallet) - paid.hammers;
  return std::to_string(coins) + " coins, " + std::to_string(hammers) + " hammers";
}

TEST(PurchaseKillTest, DISABLED_Play) {
  // The loop below has no end of its own, so nobody but the killing test may get past here.
  if (!tests::KilledProcess::Begin()) return;
  std::random_device seed;
  std::mt19937 random{seed()};
  // Each start draws its own date, so the clock jumps ahead or back between two runs. Day 28
  // exists in each month.
  const core::StoppedClock clock(core::DateTime(2026, 1 + int(random() % 12), 1 + int(random() % 28), 12, 0,
                                                0, core::DateTimeKind::Utc));
  tests::LoadRewardTables();
  tests::StartPlayer();
  tests::Purchases purchases;
  purchases.Answer("paid");
  while (IsWaiting(purchases.store())) tests::KilledProcess::PassStep();
  purchases.Land();
  tests::KilledProcess::Log(Missing(purchases.store()));
  tests::KilledProcess::Log(std::to_string(purchases.store().Book().size()));
  purchases.Answer(RandomScript(random));
  for (;;) {
    purchases.Buy(kWares[random() % std::size(kWares)]);
    for (int steps = int(random() % 30); steps > 0; --steps) tests::KilledProcess::PassStep();
    // Landing only one time in four leaves rewards under way when the kill comes.
    if (random() % 4 == 0) purchases.Land();
  }
}

TEST(PurchaseKillTest, WhatIsPaidIsHadOnce) {
  std::array<int, 6> orders{};  // of each player, in all runs
  tests::KilledProcess::KillAgainAndAgain(
      {.test = "PurchaseKillTest.DISABLED_Play", .count = int(orders.size()), .kills = 8, .shortest = 0.02},
      [&](int player, const auto& lines) {
        EXPECT_EQ(lines[0], "0 coins, 0 hammers");
        // A kill between the two logs leaves only the first line.
        if (lines.size() > 1) orders[size_t(player)] = std::stoi(lines[1]);
      });
  // Without orders the difference would be zero as well, and prove nothing.
  EXPECT_GT(std::accumulate(orders.begin(), orders.end(), 0), 100);
}

}  // namespace
