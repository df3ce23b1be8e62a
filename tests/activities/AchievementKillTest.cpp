// Killed at any moment, while the server does all that servers do wrong, a player keeps each cup and has each gift once.
//
// MATCH3_KILLS=200 kills the game that often.
#include <random>
#include <thread>

#include "activities/achievements/AchievementManager.h"
#include "activities/TimeActivityControllerManager.h"
#include "app/AppStateManager.h"
#include "app/device/Platform.h"
#include "engine/base/Format.h"
#include "engine/files/Files.h"
#include "engine/loop/Loop.h"
#include "net/GameServer.h"
#include "net/GameServerManager.h"
#include "rewards/RewardManager.h"
#include "storage/StorageManager.h"
#include "storage/TestData.h"
#include "support/Content.h"
#include "support/KilledProcess.h"
#include "support/Player.h"
#include "support/ProbeState.h"
#include "support/Server.h"
#include "support/Topics.h"

namespace {

using namespace activities;
using engine::Files;
using net::GameServer;
using player::User;

constexpr int kFirstCoins = 2000;

AchievementManager& Cups() { return AchievementManager::Instance(); }
storage::StorageField<int>& Wins() {
  return storage::TestData::Instance().testInt;
}  // as the same moment kept it

std::string Missing() {
  int wins = Wins() - M3AchievementData::Instance().WaitingAddDataList.Count(), points = 0;
  for (AchievementType type : AchievementManager::AchievementShowList()) {
    wins -= Cups().GetTotalProgress(type);
    const int paid = AchievementDiffcultyData::Instance().GrantedIndexDic.Get(int(type));
    for (int level = 1; level <= paid; ++level) points += Cups().GetPointByIndex(type, level);
  }
  int coins = kFirstCoins - User::Instance().Gems;
  for (const auto& row : config::GameTable::AchievementPointRewardTableAsset.Rows()) {
    if (!Cups().IsPointRewardGranted(row.StageId) || row.IsFrameReward) continue;
    for (const rewards::RewardData& gift : rewards::RewardManager::Instance().GetRewardBundle(row.RewardId)) {
      if (gift.rewardId == rewards::BoostProductId::Coin) coins += gift.rewardNum;
    }
  }
  return engine::Format("{0} wins, {1} points, {2} coins", wins, points - Cups().GetCurrentAchievementPoint(),
                        coins);
}

TEST(AchievementKillTest, DISABLED_Play) {
  if (!tests::KilledProcess::Begin()) return;
  tests::Server::Use(*Files::Read(Files::PersistentFolder() + "/server"));
  const tests::Topics topics(tests::ReadContent("settings/RemoteTopics/achievements.json"));
  tests::LoadRewardTables();
  tests::LoadTables({"AutoPopTable", "AchievementTable", "AchievementPointRewardTable",
                     "TimeActivityControllerTable", "TimeActivityOpenConfigTable",
                     "TimeActivityExtendTable"});
  tests::StartPlayer();
  User& user = User::Instance();
  user.MaxLevel = 40;
  user.QNServer_UserID = "P1";
  user.Token = "one";
  user.FixAppTime(core::DateTime::UtcNow());
  std::string states;
  tests::ProbeState::Put(app::ENState::enMain, states);
  app::AppStateManager::Instance().SwitchState(app::ENState::enMain);
  app::Platform::Instance().Init();
  app::Platform::Instance().OnConnectivityChanged(true);
  TimeActivityControllerManager::Instance().Init();
  while (Cups().State() != ActivityState::ON) TimeActivityControllerManager::Instance().OnFixedUpdate();
  net::GameServerManager::Instance().CheckConnectGameServer();
  tests::KilledProcess::Log(Missing());

  std::mt19937 random(std::random_device{}());
  const auto& kinds = AchievementManager::AchievementShowList();
  for (;;) {
    if (random() % 30 == 0) {
      Wins() += 1;
      Cups().TryAddProgress(kinds[random() % kinds.size()]);
    }
    if (random() % 50 == 0) Cups().GrantPointOnPageOpen();
    TimeActivityControllerManager::Instance().OnFixedUpdate();
    GameServer::Instance().OnUpdate();
    storage::StorageManager::Instance().Update();
    engine::Loop::RunSteps(1);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
}

TEST(AchievementKillTest, NoCupGoesBackAndNoGiftComesTwice) {
  const char* wanted = std::getenv("MATCH3_KILLS");
  const int kills = wanted ? std::atoi(wanted) : 6;
  std::mt19937 random(5);
  tests::Server server;
  server.Rows("insert into sessions values('one', 'P1')");
  server.Rows("insert into players(uid, name, level) values('P1', 'Ann', 40)");
  const tests::TemporaryFolder phone;
  Files::Write(phone.Path() + "/server", server.Address());
  const auto onServer = [&server] {
    return int(server.Rows("select coalesce(sum(total), 0) wins from achievements")[0]["wins"].AsInt());
  };
  int wins = 0;
  // On a slow machine none may get as far as a win at first.
  for (int kill = 0; kill < kills || (wins == 0 && kill < 10 * kills); ++kill) {
    constexpr const char* kFaults[] = {"silent", "cut", "lost", "fail", "twice"};
    const std::string fault = kFaults[random() % std::size(kFaults)];
    server.Forget();
    if (random() % 4 > 0) server.Next("1007*", fault, {{"times", int(random() % 6)}});
    const double seconds = 0.2 + double(random() % 1500) / 1000;
    const auto lines = tests::KilledProcess::Run("AchievementKillTest.DISABLED_Play", phone.Path(), seconds,
                                                 tests::KilledProcess::Since::FirstLine);
    ASSERT_FALSE(lines.empty());
    EXPECT_EQ(lines[0], "0 wins, 0 points, 0 coins") << "kill " << kill << ", " << fault;
    EXPECT_GE(onServer(), wins) << "kill " << kill << ", " << fault;
    wins = onServer();
  }
  EXPECT_GT(wins, 0);
}

}  // namespace
