// What a player has survives the end of the process at any moment: a real process wins levels, claims gifts
// and is paid for both, and is killed without warning, again and again. It must always start again, with all
// of its records of the same moment: a gift that counts as claimed has been paid, once, and the other way
// round. Only what is younger than a second may be missing, and then whole.
//
// MATCH3_KILLS=1000 kills it that often.
#include <gtest/gtest.h>

#include <chrono>
#include <cstdio>
#include <filesystem>
#include <random>
#include <thread>

#include "core/names/CommonSourceAlias.h"
#include "db/Database.h"
#include "db/DBManager.h"
#include "db/Prefs.h"
#include "engine/base/Format.h"
#include "engine/files/Files.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "player/User.h"
#include "storage/StorageManager.h"
#include "storage/StorageModule.h"
#include "support/KilledProcess.h"

namespace {

using player::User;
using Clock = std::chrono::steady_clock;

constexpr double kDelay = 1;  // seconds
constexpr int kFirstCoins = 2000, kGiftCoins = 7, kLevelCoins = 20;

struct GiftsData : storage::StorageModule<GiftsData> {
  static constexpr auto ModuleKey = "GiftsData";
  storage::StorageField<int> claimed{this, "claimed", 1};
};

double Now() { return std::chrono::duration<double>(Clock::now().time_since_epoch()).count(); }

// One line of the child's log: what it had done at that time.
struct Line {
  double time = 0;
  int done = 0;
};

void LoadPlayer() {
  db::DBManager::Instance().Start().Start();
  engine::Loop::RunUntil([] { return db::DBManager::Instance().IsOpen(); }, 100'000'000, 0);
  storage::StorageManager::Instance().SetSharedConnection(db::DBManager::Instance().Connection());
  User::Instance().Init().Start();
  engine::Loop::RunUntil([] { return User::Instance().IsInit; }, 100'000'000, 0);
}

// What was found at the start, then one line after each gift. Played by the child until it is killed.
[[noreturn]] void Play() {
  LoadPlayer();
  User& user = User::Instance();
  GiftsData& gifts = GiftsData::Instance();
  tests::KilledProcess::Log(engine::Format("found {0} {1} {2} {3} {4}", int(gifts.claimed), int(user.Gems),
                                           int(user.MaxLevel), user.GetGiftBagBuyTimes(1),
                                           int(user.IsFirstLogin)));
  for (int done = gifts.claimed;;) {
    // In either order, and with some of it in every kind of store.
    if (++done % 2) ++gifts.claimed;
    user.AddGems(kGiftCoins, "gift", player::GainFrom::Reward);
    user.AddGiftBagBuyTimes(1);
    if (done % 2 == 0) ++gifts.claimed;
    if (done % 5 == 0) {
      user.UpdateLevelData(user.MaxLevel);
      user.AddGems(kLevelCoins, core::CommonSourceAlias::LevelCoin, player::GainFrom::Reward);
    }
    tests::KilledProcess::Log(std::to_string(Now()) + " " + std::to_string(done));
    user.OnFixedUpdate();
    storage::StorageManager::Instance().Update();
    db::PrefsDataBase::SaveWhenDue(engine::Time::Real());
    engine::Loop::RunSteps(1);
    std::this_thread::sleep_for(std::chrono::microseconds(200));
  }
}

struct Found {
  int claimed = -1, coins = -1, level = -1, bought = -1, isNew = -1;
};

// Runs the child in a folder and kills it after so long. Returns what it found and all that it did.
Found RunAndKill(const std::string& folder, double seconds, std::vector<Line>& lines) {
  Found found;
  for (const std::string& logged : tests::KilledProcess::Run("KillTest.DISABLED_Play", folder, seconds)) {
    Line line;
    if (std::sscanf(logged.c_str(), "%lf %d", &line.time, &line.done) == 2) lines.push_back(line);
    std::sscanf(logged.c_str(), "found %d %d %d %d %d", &found.claimed, &found.coins, &found.level,
                &found.bought, &found.isNew);
  }
  return found;
}

// The process that is killed; started by the other test.
TEST(KillTest, DISABLED_Play) {
  if (!tests::KilledProcess::Begin()) return;
  Play();
}

// The newest gift that must have been kept: a whole step began later than the delay, and ended.
int MustBeKept(const std::vector<Line>& lines) {
  int kept = 0;
  for (const Line& line : lines) {
    if (lines.size() >= 2 && lines[lines.size() - 2].time >= line.time + kDelay) kept = line.done;
  }
  return kept;
}

// A player of their own in each thread: kill, start again, compare, kill.
void KillAgainAndAgain(int seed, int kills) {
  char folder[] = "/tmp/match3-kill-XXXXXX";
  ASSERT_TRUE(::mkdtemp(folder));
  std::mt19937 random{unsigned(seed)};
  std::vector<Line> before;
  for (int i = 0; i <= kills; ++i) {
    std::vector<Line> lines;
    Found found = RunAndKill(folder, std::uniform_real_distribution(0.2, 2.6)(random), lines);
    if (found.claimed < 0) continue;  // killed before it had loaded: the next start is compared
    const std::string when = "seed " + std::to_string(seed) + ", kill " + std::to_string(i);
    EXPECT_GE(found.claimed, MustBeKept(before)) << when;
    EXPECT_EQ(found.level, 1 + found.claimed / 5) << when;
    EXPECT_EQ(found.coins, kFirstCoins + found.claimed * kGiftCoins + (found.level - 1) * kLevelCoins)
        << when;
    EXPECT_EQ(found.bought, found.claimed) << when;
    EXPECT_TRUE(before.empty() || found.isNew == 0) << when;
    if (!lines.empty()) before = lines;
  }
  EXPECT_FALSE(engine::Files::Exists(std::string(folder) + "/games.db.damaged")) << "seed " << seed;
  EXPECT_FALSE(engine::Files::Exists(std::string(folder) + "/preferences.damaged")) << "seed " << seed;
  EXPECT_TRUE(db::SqliteConnection(std::string(folder) + "/games.db").IsIntact());
  std::filesystem::remove_all(folder);
}

TEST(KillTest, NothingIsLostAndNothingPaidTwice) {
  const char* wanted = std::getenv("MATCH3_KILLS");
  int kills = wanted ? std::atoi(wanted) : 20, players = 10;
  std::vector<std::thread> threads;
  for (int i = 0; i < players; ++i) threads.emplace_back(KillAgainAndAgain, i, kills / players);
  for (std::thread& thread : threads) thread.join();
}

}  // namespace
