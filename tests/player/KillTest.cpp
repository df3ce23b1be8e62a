// A player's progress survives the end of the process at any moment: a real process plays, wins coins and
// saves, and is killed without warning, again and again. It must always start again, and may have lost only
// what is younger than the delays with which each kind of value reaches the disk.
//
// MATCH3_KILLS=100 kills it that often.
#include <fcntl.h>
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <cstdio>
#include <filesystem>
#include <random>
#include <thread>

#include "db/Database.h"
#include "db/DBManager.h"
#include "db/Prefs.h"
#include "engine/files/Files.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "player/User.h"
#include "player/UserAvatarData.h"
#include "storage/StorageManager.h"

namespace {

using player::User;
using player::UserAvatarData;
using Clock = std::chrono::steady_clock;

constexpr double kModuleDelay = 1, kPreferenceDelay = 2, kRowDelay = 60;  // seconds

double Now() { return std::chrono::duration<double>(Clock::now().time_since_epoch()).count(); }

// One line of the child's log: what it had done at that time. The clock of its steps runs faster than the
// wall.
struct Line {
  double time = 0, stepTime = 0;
  int done = 0;
};

void LoadPlayer() {
  db::DBManager::Instance().Start().Start();
  engine::Loop::RunUntil([] { return db::DBManager::Instance().IsOpen(); }, 100'000'000, 0);
  storage::StorageManager::Instance().SetSharedConnection(db::DBManager::Instance().Connection());
  User::Instance().Init().Start();
  engine::Loop::RunUntil([] { return User::Instance().IsInit; }, 100'000'000, 0);
}

// What was found at the start, then one line after each change. Played by the child until it is killed.
[[noreturn]] void Play(int out) {
  LoadPlayer();
  User& user = User::Instance();
  dprintf(out, "found %d %d %d %d\n", int(user.Gems), int(UserAvatarData::Instance().curHead),
          user.GetGiftBagBuyTimes(1), int(user.IsFirstLogin));
  int done = std::max({int(user.Gems), int(UserAvatarData::Instance().curHead), user.GetGiftBagBuyTimes(1)});
  for (double stepTime = 0;; stepTime += 0.016) {
    ++done;
    user.Gems = done;                                // a preference
    UserAvatarData::Instance().curHead = done;       // a value of a module
    UserAvatarData::Instance().badgeList.Add(done);  // a list that grows
    user.SetGiftBagBuyTimes(1, done);                // a row
    dprintf(out, "%f %f %d\n", Now(), stepTime, done);
    user.OnFixedUpdate();
    storage::StorageManager::Instance().Update();
    db::PrefsDataBase::SaveWhenDue(engine::Time::Real());
    engine::FinishPool();  // so that the next line tells that these writes are done
    engine::Loop::RunSteps(1);
    std::this_thread::sleep_for(std::chrono::microseconds(200));
  }
}

struct Found {
  int preference = -1, module = -1, row = -1, isNew = -1;
};

// Runs the child in a folder and kills it after so long. Returns what it found and all that it did.
Found RunAndKill(const std::string& folder, double seconds, std::vector<Line>& lines) {
  std::string log = folder + "/log";
  engine::Files::Delete(log);  // the child may not get as far as its own
  pid_t child = ::fork();
  if (child == 0) {
    ::setenv("MATCH3_PLAY_IN", folder.c_str(), 1);
    ::unsetenv("GTEST_TOTAL_SHARDS");  // else it might be another shard's
    int nothing = ::open("/dev/null", O_WRONLY);
    ::dup2(nothing, STDOUT_FILENO), ::dup2(nothing, STDERR_FILENO);
    ::execl("/proc/self/exe", "tests", "--gtest_filter=KillTest.DISABLED_Play",
            "--gtest_also_run_disabled_tests", nullptr);
    ::_exit(1);
  }
  std::this_thread::sleep_for(std::chrono::duration<double>(seconds));
  ::kill(child, SIGKILL);
  int status = 0;
  ::waitpid(child, &status, 0);
  EXPECT_TRUE(WIFSIGNALED(status)) << "it ended by itself";
  Found found;
  std::FILE* file = std::fopen(log.c_str(), "r");
  if (!file) return found;
  if (std::fscanf(file, "found %d %d %d %d\n", &found.preference, &found.module, &found.row, &found.isNew) ==
      4) {
    for (Line line; std::fscanf(file, "%lf %lf %d\n", &line.time, &line.stepTime, &line.done) == 3;) {
      lines.push_back(line);
    }
  }
  std::fclose(file);
  return found;
}

// The process that is killed; started by the other test.
TEST(KillTest, DISABLED_Play) {
  const char* folder = std::getenv("MATCH3_PLAY_IN");
  ASSERT_TRUE(folder);
  engine::Files::SetPersistentFolder(folder);
  Play(::open((std::string(folder) + "/log").c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0644));
}

// The newest change that must have reached the disk: a whole step began later than its delay, and ended.
int MustBeKept(const std::vector<Line>& lines, double Line::*clock, double delay) {
  int kept = 0;
  for (const Line& line : lines) {
    if (lines.size() >= 2 && lines[lines.size() - 2].*clock >= line.*clock + delay) kept = line.done;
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
    if (found.preference < 0) continue;  // killed before it had loaded: the next start is compared
    int module = MustBeKept(before, &Line::time, kModuleDelay);
    int preference = MustBeKept(before, &Line::time, kPreferenceDelay);
    int row = MustBeKept(before, &Line::stepTime, kRowDelay);
    EXPECT_GE(found.module, module) << "seed " << seed << ", kill " << i;
    EXPECT_GE(found.preference, preference) << "seed " << seed << ", kill " << i;
    EXPECT_GE(found.row, row) << "seed " << seed << ", kill " << i;
    EXPECT_TRUE(before.empty() || found.isNew == 0) << "seed " << seed << ", kill " << i;
    if (!lines.empty()) before = lines;
  }
  EXPECT_FALSE(engine::Files::Exists(std::string(folder) + "/games.db.damaged")) << "seed " << seed;
  EXPECT_FALSE(engine::Files::Exists(std::string(folder) + "/preferences.damaged")) << "seed " << seed;
  EXPECT_TRUE(db::SqliteConnection(std::string(folder) + "/games.db").IsIntact());
  std::filesystem::remove_all(folder);
}

TEST(KillTest, NothingIsLostButTheLastMoments) {
  const char* wanted = std::getenv("MATCH3_KILLS");
  int kills = wanted ? std::atoi(wanted) : 20, players = 10;
  std::vector<std::thread> threads;
  for (int i = 0; i < players; ++i) threads.emplace_back(KillAgainAndAgain, i, kills / players);
  for (std::thread& thread : threads) thread.join();
}

}  // namespace
