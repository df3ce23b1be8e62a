// Killed at any moment on the land, a player has all that was opened, and has paid for it once.
//
// MATCH3_KILLS=200 kills each of them that often.
#include <filesystem>
#include <random>
#include <thread>

#include "core/utils/Random.h"
#include "db/Prefs.h"
#include "engine/base/Format.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "rewards/RewardManager.h"
#include "storage/StorageManager.h"
#include "storage/TestData.h"
#include "support/KilledProcess.h"
#include "support/LandVisitor.h"
#include "support/Player.h"

namespace {

using namespace exploration;
using player::User;

constexpr int kFirstCoins = 2000, kFirstEnergy = 50;

FogExplorationActivityData& Kept() { return FogExplorationActivityData::Instance(); }
storage::StorageField<int>& CoinsOfEarlierLands() { return storage::TestData::Instance().testInt; }

int CoinsOfLand() {
  int coins = 0;
  for (const int id : Kept().CurMapUnlockItemId) {
    const LandGift gift = Event().Land().Find(id)->Gift();
    if (gift.isCoin) coins += gift.count;
  }
  for (int chapter = 1; chapter < Kept().CurChapter; ++chapter) {
    for (const auto& reward :
         rewards::RewardManager::Instance().GetRewardBundle(Event().GetChapterRewardId(chapter))) {
      if (reward.IsCoin()) coins += reward.rewardNum;
    }
  }
  return coins;
}

std::string Missing() {
  const FogExplorationAnalysisData& sums = Kept().AnalysisData;
  return engine::Format(
      "{} coins, {} energy", kFirstCoins + CoinsOfEarlierLands() + CoinsOfLand() - User::Instance().Gems,
      kFirstEnergy + sums.AllEarnEnergy - sums.AllConsumeEnergy - Event().GetCurEnergyCount());
}

void BeginLand() {
  CoinsOfEarlierLands() += CoinsOfLand();
  Kept().BeginLand(1);
  Kept().EnergyCount = kFirstEnergy;
  Kept().AnalysisData->AllConsumeEnergy = Kept().AnalysisData->AllEarnEnergy = 0;
}

TEST(FogExplorationKillTest, DISABLED_Play) {
  if (!tests::KilledProcess::Begin()) return;
  tests::LoadRewardTables();
  tests::StartPlayer();
  tests::UseSmallLand();
  if (Kept().CurMapId == 0) BeginLand();
  tests::KilledProcess::Log(Missing());
  tests::LandVisitor visitor(
      [](size_t choices) { return size_t(core::Utils::RandomRange(0, int(choices))); });
  for (int lands = 1;; ++lands) {
    while (visitor.Step()) {
      User::Instance().OnFixedUpdate();
      storage::StorageManager::Instance().Update();
      db::PrefsDataBase::SaveWhenDue(engine::Time::Real());
      engine::Loop::RunSteps(1);
    }
    BeginLand();
    tests::KilledProcess::Log(engine::Format("{} lands", lands));
  }
}

TEST(FogExplorationKillTest, NothingIsLostOrPaidTwice) {
  const char* wanted = std::getenv("MATCH3_KILLS");
  const int kills = wanted ? std::atoi(wanted) : 5;
  std::vector<std::thread> players;
  for (int seed = 0; seed < 2; ++seed) {
    players.emplace_back([seed, kills] {
      char folder[] = "/tmp/match3-land-XXXXXX";
      ASSERT_TRUE(::mkdtemp(folder));
      std::mt19937 random{unsigned(seed)};
      for (int kill = 0; kill < kills; ++kill) {
        const double seconds = std::uniform_real_distribution(0.1, 0.8)(random);
        const auto lines = tests::KilledProcess::Run("FogExplorationKillTest.DISABLED_Play", folder, seconds,
                                                     tests::KilledProcess::Since::FirstLine);
        if (lines.empty()) continue;
        EXPECT_EQ(lines[0], "0 coins, 0 energy") << "seed " << seed << ", kill " << kill;
      }
      std::filesystem::remove_all(folder);
    });
  }
  for (std::thread& player : players) player.join();
}

}  // namespace
