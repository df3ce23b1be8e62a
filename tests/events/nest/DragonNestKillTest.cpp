// Killed at any moment of his runs, a player has had each gift of the nest once, and has paid for each spin.
//
// MATCH3_KILLS=200 kills each of them that often.
#include <gmock/gmock.h>

#include <filesystem>
#include <random>
#include <thread>

#include "activities/TimeActivityControllerManager.h"
#include "app/AppStateManager.h"
#include "core/utils/Random.h"
#include "db/Prefs.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "rewards/RewardManager.h"
#include "storage/StorageManager.h"
#include "storage/TestData.h"
#include "support/KilledProcess.h"
#include "support/NestPlayer.h"
#include "support/ProbeState.h"

namespace {

using namespace events;
using core::Utils::RandomRange;
using player::User;

constexpr int kFirstCoins = 2000;

DragonNestData& Data() { return DragonNestData::Instance(); }

// What the gifts were worth, what the spins of this run have cost, and how many runs there were, as the same moment has
// kept it.
storage::StorageField<int>& Won() { return storage::TestData::Instance().testInt; }
storage::StorageField<int>& Spent() { return storage::TestData::Instance().otherData->id; }
storage::StorageField<int>& Runs() { return storage::TestData::Instance().otherData->tmpData->index; }

std::string Missing() {
  const int coins = kFirstCoins + Won() - User::Instance().Gems;
  const int tokens = Data().NewUserInfo->TotalEarnedTokens - Spent() - Data().CoinNum;
  return std::to_string(coins) + " coins, " + std::to_string(tokens) + " tokens";
}

void Count(const rewards::RewardList& gift) {
  for (const rewards::RewardData& reward : gift) {
    if (reward.rewardId == rewards::BoostProductId::Coin) Won() += reward.rewardNum;
  }
}

void PassStep() {
  User::Instance().OnFixedUpdate();
  storage::StorageManager::Instance().Update();
  db::PrefsDataBase::SaveWhenDue(engine::Time::Real());
  engine::Loop::RunSteps(1);
  std::this_thread::sleep_for(
      std::chrono::microseconds(300));  // as fast as nobody plays, but the disk keeps up
}

void GoToRun() { User::Instance().FixAppTime(core::DateTime(2026, 4, 7, 9).AddDays(28 * (Runs() % 100))); }

void BeginRun() {
  Runs() += 1;
  GoToRun();
  const int before = Data().PersonalEventLoop;
  for (int i = 0; i < 1000 && Data().PersonalEventLoop == before; ++i)
    activities::TimeActivityControllerManager::Instance().OnFixedUpdate();
  if (Data().PersonalEventLoop != before) Spent() = 0;
  for (const auto& robot : Data().PlayerDatas.List())
    M3DragonMgr::Instance().AcceptRobot(robot->basicInfo->userId);
}

void PlayOn() {
  const int place = RandomRange(1, 4), tokens = RandomRange(0, 2) == 0 ? 1 : 5;
  User::Instance().FixAppTime(User::Instance().AppTime.Get().AddSeconds(60));
  Nest().SyncRealData();
  if (Nest().CanSpin(place, tokens)) {
    if (Nest().Spin(place, tokens).type == DragonNestWheelBtnType::Normal) Spent() += tokens;
  }
  if (RandomRange(0, 3) == 0) PassStep();
  for (DragonSlotInfo& slot : Data().SlotInfos) {
    for (const int stage : slot.GetCanClaimStages()) Count(Nest().ClaimStage(slot, stage));
  }
  if (RandomRange(0, 3) == 0) PassStep();
  for (const DragonNestStage& stage : Nest().TakeNewStages()) Count(stage.box);
  if (RandomRange(0, 3) == 0) PassStep();
  Count(Nest().TakeFinalReward());
  PassStep();
}

TEST(DragonNestKillTest, DISABLED_Play) {
  if (!tests::KilledProcess::Begin()) return;
  core::ConnectServices();
  tests::LoadRewardTables();
  tests::LoadTables({"AutoPopTable", "TimeActivityControllerTable", "TimeActivityOpenConfigTable"});
  tests::LoadNestTables();
  tests::StartPlayer();
  User::Instance().MaxLevel = 60;
  GoToRun();
  std::string states;
  tests::ProbeState::Put(app::ENState::enMain, states);
  app::AppStateManager::Instance().SwitchState(app::ENState::enMain);
  activities::TimeActivityControllerManager::Instance().Init();
  tests::KilledProcess::Log(Missing());
  for (;;) {
    while (Nest().IsRunning()) PlayOn();
    BeginRun();
    tests::KilledProcess::Log(std::to_string(Runs()) + " runs, " + std::to_string(Won()) + " coins won");
  }
}

TEST(DragonNestKillTest, EachGiftComesOnce) {
  const char* wanted = std::getenv("MATCH3_KILLS");
  const int kills = wanted ? std::atoi(wanted) : 5;
  std::vector<std::thread> players;
  for (int seed = 0; seed < 4; ++seed) {
    players.emplace_back([seed, kills] {
      char folder[] = "/tmp/match3-nest-XXXXXX";
      ASSERT_TRUE(::mkdtemp(folder));
      std::mt19937 random{unsigned(seed)};
      std::string last;
      for (int kill = 0; kill < kills; ++kill) {
        const double seconds = std::uniform_real_distribution(0.2, 1.2)(random);
        const auto lines = tests::KilledProcess::Run("DragonNestKillTest.DISABLED_Play", folder, seconds,
                                                     tests::KilledProcess::Since::FirstLine);
        if (lines.empty()) continue;
        EXPECT_EQ(lines[0], "0 coins, 0 tokens")
            << "seed " << seed << ", kill " << kill << ", after " << last;
        last = lines.back();
      }
      EXPECT_THAT(last, testing::HasSubstr("runs")) << "nothing was played";
      std::filesystem::remove_all(folder);
    });
  }
  for (std::thread& player : players) player.join();
}

}  // namespace
