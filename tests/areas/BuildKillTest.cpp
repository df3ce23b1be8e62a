// Killed at any step of a payment, a task is paid and built or neither, and each gift has come once.
#include <filesystem>
#include <random>
#include <thread>

#include "areas/MiniBuildManager.h"
#include "db/Prefs.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "rewards/RewardReplaceData.h"
#include "storage/StorageManager.h"
#include "support/KilledProcess.h"
#include "support/Player.h"

namespace {

using areas::MiniBuildManager;
using player::User;

constexpr int kFirstCoins = 2000, kDiamondsOfAWin = 10;

// As the same moment has kept it.
storage::StorageField<int>& Wins() { return rewards::RewardReplaceData::Instance().WaterRaceRewardCount; }
MiniBuildManager& Build() { return MiniBuildManager::Instance(); }

int CoinsIn(const rewards::RewardList& gift) {
  int coins = 0;
  for (const rewards::RewardData& reward : gift) {
    if (reward.rewardId == rewards::BoostProductId::Coin) coins += reward.rewardNum;
  }
  return coins;
}

std::string Missing() {
  int spent = 0, gifts = 0;
  const int current = User::Instance().MiniBuildCurAreasId;
  for (int area = 1; area <= current; ++area) {
    const bool isFinished = area < current || Build().IsAllBuildTaskFinish();
    const int built = area < current ? 0 : Build().CurAreasFinishTaskCount();
    spent += Build().GetAreasConsumeById(area) - (area < current ? 0 : Build().GetCurAreaCost());
    const bool isHalfWay = isFinished || 2 * built >= Build().GetCurAreasBuildCount();
    if (isHalfWay && area > 1) gifts += CoinsIn(Build().GetAreasHalfReward(area));
    if (isFinished) gifts += CoinsIn(Build().GetAreasEndReward(area));
  }
  const int diamonds = kDiamondsOfAWin * Wins() - spent - Build().GetCurrencyCount();
  return std::to_string(diamonds) + " diamonds, " +
         std::to_string(kFirstCoins + gifts - User::Instance().Gems) + " coins";
}

TEST(BuildKillTest, DISABLED_Play) {
  if (!tests::KilledProcess::Begin()) return;
  tests::LoadRewardTables();
  tests::LoadTables({"MiniBuildTable", "MiniBuildAreasTable", "MiniBuildAreasConsumeTable"});
  tests::StartPlayer();
  User::Instance().OpenMaxLevel = 1000;
  Build().OnRelaunch();
  tests::KilledProcess::Log(Missing());
  while (true) {
    Wins() += 1;
    User::Instance().AddMiniBuildCurrency(kDiamondsOfAWin);
    for (const areas::MiniBuildTaskConfigData& task : Build().GetCurBuildList())
      Build().PayTask(task.Cfg->BuildId);
    Build().ResetUserBuildFinishTask();
    if (Build().CheckIsCanUnlockAreas()) Build().UnlockNextAreas();
    User::Instance().OnFixedUpdate();
    storage::StorageManager::Instance().Update();
    db::PrefsDataBase::SaveWhenDue(engine::Time::Real());
    engine::Loop::RunSteps(1);
    std::this_thread::sleep_for(std::chrono::milliseconds(4));
  }
}

TEST(BuildKillTest, PaidAndBuiltOrNeither) {
  std::vector<std::thread> players;
  for (int seed = 0; seed < 4; ++seed) {
    players.emplace_back([seed] {
      char folder[] = "/tmp/match3-builds-XXXXXX";
      ASSERT_TRUE(::mkdtemp(folder));
      std::mt19937 random{unsigned(seed)};
      for (int kill = 0; kill < 4; ++kill) {
        const double seconds = std::uniform_real_distribution(0.1, 0.4)(random);
        const auto lines = tests::KilledProcess::Run("BuildKillTest.DISABLED_Play", folder, seconds,
                                                     tests::KilledProcess::Since::FirstLine);
        ASSERT_FALSE(lines.empty());
        EXPECT_EQ(lines[0], "0 diamonds, 0 coins") << "seed " << seed << ", kill " << kill;
      }
      std::filesystem::remove_all(folder);
    });
  }
  for (std::thread& player : players) player.join();
}

}  // namespace
