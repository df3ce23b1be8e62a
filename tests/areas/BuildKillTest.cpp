// Killed at any step of a payment, a task is paid and built or neither, and each gift has come once.
#include <thread>

#include "areas/MiniBuildManager.h"
#include "rewards/RewardReplaceData.h"
#include "support/KilledProcess.h"
#include "support/Player.h"

namespace {

using areas::MiniBuildManager;
using player::User;

// The first has to be what a new player owns, as the sum of coins starts from it.
constexpr int kFirstCoins = 2000, kDiamondsOfAWin = 10;

// As the same moment has kept it.
storage::StorageField<int>& Wins() { return rewards::RewardReplaceData::Instance().WaterRaceRewardCount; }
MiniBuildManager& Build() { return MiniBuildManager::Instance(); }

// Adds up the coins only; whatever else a gift holds is left out of the account.
int CoinsIn(const rewards::RewardList& gift) {
  int coins = 0;
  for (const rewards::RewardData& reward : gift) {
    if (reward.rewardId == rewards::BoostProductId::Coin) coins += reward.rewardNum;
  }
  return coins;
}

// Compares what the player should have with what he has. Three wins bring 30 diamonds; with 20
// spent and 10 in hand, 0 are missing. A number above 0 means something was lost, one below 0 that
// something came twice or was never paid.
std::string Missing() {
  int spent = 0, gifts = 0;
  const int current = User::Instance().MiniBuildCurAreasId;
  for (int area = 1; area <= current; ++area) {
    const bool isFinished = area < current || Build().IsAllBuildTaskFinish();
    const int built = area < current ? 0 : Build().CurAreasFinishTaskCount();
    spent += Build().GetAreasConsumeById(area) - (area < current ? 0 : Build().GetCurAreaCost());
    // Half is reached from 4 of 7 or 4 of 8. Area 1 has no gift at that point in this account.
    const bool isHalfWay = isFinished || 2 * built >= Build().GetCurAreasBuildCount();
    if (isHalfWay && area > 1) gifts += CoinsIn(Build().GetAreasHalfReward(area));
    if (isFinished) gifts += CoinsIn(Build().GetAreasEndReward(area));
  }
  const int diamonds = kDiamondsOfAWin * Wins() - spent - Build().GetCurrencyCount();
  return std::to_string(diamonds) + " diamonds, " +
         std::to_string(kFirstCoins + gifts - User::Instance().Gems) + " coins";
}

// Not run by itself: the test below starts it by name in a process of its own, and elsewhere it
// returns at once.
TEST(BuildKillTest, DISABLED_Play) {
  if (!tests::KilledProcess::Begin()) return;
  tests::LoadRewardTables();
  tests::LoadTables({"MiniBuildTable", "MiniBuildAreasTable", "MiniBuildAreasConsumeTable"});
  tests::StartPlayer();
  User::Instance().OpenMaxLevel = 1000;
  Build().OnRelaunch();
  // Written before anything new is played, so it tells what the last kill left behind.
  tests::KilledProcess::Log(Missing());
  // Has no end of its own; only the kill stops it.
  while (true) {
    // The win and its diamonds belong to the same step, so a kill has to keep both or neither.
    Wins() += 1;
    User::Instance().AddMiniBuildCurrency(kDiamondsOfAWin);
    for (const areas::MiniBuildTaskConfigData& task : Build().GetCurBuildList())
      Build().PayTask(task.Cfg->BuildId);
    Build().ResetUserBuildFinishTask();
    if (Build().CheckIsCanUnlockAreas()) Build().UnlockNextAreas();
    tests::KilledProcess::PassStep();
    std::this_thread::sleep_for(std::chrono::milliseconds(4));
  }
}

TEST(BuildKillTest, PaidAndBuiltOrNeither) {
  // Each run is killed after 0.1 to 0.4 seconds, and the next one starts from its saved data. Only
  // the first line of a run is judged, the account made before it plays on.
  tests::KilledProcess::KillAgainAndAgain(
      {.test = "BuildKillTest.DISABLED_Play", .shortest = 0.1, .longest = 0.4},
      [](int, const auto& lines) { EXPECT_EQ(lines[0], "0 diamonds, 0 coins"); });
}

}  // namespace
