// Killed at any moment from the win to home: the level is won and paid, once, or neither.
//
// MATCH3_KILLS=200 kills it that often.
#include <atomic>
#include <filesystem>
#include <random>
#include <thread>

#include "activities/TimeActivityControllerManager.h"
#include "app/LevelEntry.h"
#include "config/level/TargetData.h"
#include "engine/files/Files.h"
#include "level/LevelManager.h"
#include "level/windows/LevelWindowEvents.h"
#include "player/User.h"
#include "rewards/DelayRewardManager.h"
#include "support/KilledProcess.h"
#include "support/WholeGame.h"

namespace {

using level::LevelManager;
using player::User;
using rewards::DelayRewardManager;
using rewards::ItemType;
using tests::KilledProcess::Log;

constexpr int kFirstLevel = 12, kLastLevel = 25;  // later on, events pay at home, too

// All that the player owns, on its way to the counters or there.
std::string Owned() {
  const User& user = User::Instance();
  const DelayRewardManager& parked = DelayRewardManager::Instance();
  const int coins = user.Gems + parked.PendingCount(ItemType::Coin);
  const int diamonds = user.MiniBuildCurrencyCount + parked.PendingCount(ItemType::Diamond);
  return std::to_string(user.MaxLevel) + " " + std::to_string(coins) + " " + std::to_string(diamonds);
}

void MakePlayer() {
  tests::WholeGame::SetMaxLevel(kFirstLevel);
  User::Instance().MiniBuildGuideStep = -2;
  User::Instance().MiniBuildReplenishDiamondVersion = 1000;
  User::Reset();
}

// Goes on after the task that ends the level, in the same step.
engine::Task<> LogWin(int number) {
  co_await engine::Until([&number] { return User::Instance().MaxLevel != number; });
  Log(Owned());
}

// Wins one level after another, and logs what is owned at first, at each win and when its bonus is counted: in the
// step that does it, before that is kept.
TEST(WonLevelKillTest, DISABLED_Play) {
  if (!tests::KilledProcess::Begin()) return;
  if (!engine::Files::Exists(engine::Files::PersistentFolder() + "/games.db")) MakePlayer();
  struct {
    void OnBonusPaid() { Log(Owned()); }
  } player;
  core::EventDispatcher::AddListener(level::event::GameComplete,
                                     engine::On<&decltype(player)::OnBonusPaid>(&player));
  activities::TimeActivityControllerManager::OnlyPagesOf = "no event";  // they would give something, too
  tests::WholeGame::Start(true);
  Log(Owned());
  for (;;) {
    const int number = User::Instance().MaxLevel;
    app::PlayLevel(number);
    if (!tests::WholeGame::LevelBegins(number)) return;
    for (auto& target : *LevelManager::Instance().TargetDataList) target.needCollect = 1;
    LogWin(number).Start();
    while (User::Instance().MaxLevel == number) tests::WholeGame::Move();
    tests::WholeGame::Comes(
        [] { return LevelManager::Instance().GameState() == board::LevelPlayState::enQuit; });
    app::LeaveToHome();
    tests::WholeGame::Comes([] { return tests::WholeGame::IsAtHome(); });
    engine::Loop::RunSteps(300);  // what was won flies to its counters
  }
}

void KillAgainAndAgain(int seed, int kills, std::atomic<int>& paidInTheBonus) {
  char folder[] = "/tmp/match3-won-XXXXXX";
  ASSERT_TRUE(::mkdtemp(folder));
  std::mt19937 random{unsigned(seed)};
  std::vector<std::string> before;
  // Goes on, and waits longer, until one has fallen into a bonus: a busy machine takes its time.
  for (int kill = 0; kill < kills || (paidInTheBonus == 0 && kill < 10 * kills); ++kill) {
    const double seconds = (1 + kill / kills) * std::uniform_real_distribution(0.2, 1.5)(random);
    const auto log = tests::KilledProcess::Run("WonLevelKillTest.DISABLED_Play", folder, seconds,
                                               tests::KilledProcess::Since::FirstLine);
    if (log.empty()) continue;
    // In the step that was to keep the last line, it may not have come so far.
    if (before.size() > 1) {
      EXPECT_TRUE(log[0] == before.back() || log[0] == before[before.size() - 2])
          << "seed " << seed << ", kill " << kill << ": " << log[0] << " after " << before.back();
      paidInTheBonus += before.size() % 2 == 0 && log[0] == before.back();
    }
    before = log;
    if (std::stoi(log.back()) <= kLastLevel) continue;
    for (const auto& file : std::filesystem::directory_iterator(folder)) std::filesystem::remove_all(file);
    before.clear();  // another player begins
  }
  std::filesystem::remove_all(folder);
}

TEST(WonLevelKillTest, NothingIsLostOrPaidTwice) {
  const char* wanted = std::getenv("MATCH3_KILLS");
  const int kills = wanted ? std::atoi(wanted) : 24, players = 6;
  std::atomic<int> paidInTheBonus = 0;
  std::vector<std::thread> threads;
  for (int seed = 0; seed < players; ++seed) {
    threads.emplace_back(
        [&, seed] { KillAgainAndAgain(seed, (kills + players - 1) / players, paidInTheBonus); });
  }
  for (std::thread& thread : threads) thread.join();
  EXPECT_GT(paidInTheBonus, 0);
  RecordProperty("killed in the bonus, and paid", paidInTheBonus.load());
}

}  // namespace
