/*
 * Runs a test in a child process, kills it with SIGKILL and hands back the lines it had logged.
 * Parent and child meet in one folder: the child learns its path from an environment variable and
 * logs into it, and the parent reads the log there. In the child, Begin must come before Log, as
 * it opens the file that Log writes to. A player's folder lasts through all of their kills, so
 * each run starts from what the killed one left on the disk.
 */
#include "support/KilledProcess.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <random>
#include <sstream>
#include <thread>

#include "core/utils/Random.h"
#include "db/Prefs.h"
#include "engine/files/Files.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "player/User.h"
#include "storage/StorageManager.h"
#include "support/OwnProcess.h"

namespace tests::KilledProcess {
namespace {

constexpr char kFolder[] = "MATCH3_KILLED_IN";
int s_log = -1;

std::string LogIn(const std::string& folder) { return folder + "/log"; }

// Also returns when the child ends without having logged a line, or the wait would never finish.
// WNOWAIT leaves the ended child to be collected by waitpid in Run.
void AwaitFirstLine(pid_t child, const std::string& folder) {
  siginfo_t ended{};
  while (engine::Files::Read(LogIn(folder)).value_or("").empty() && ended.si_pid == 0) {
    std::this_thread::sleep_for(std::chrono::milliseconds(2));
    ::waitid(P_PID, child, &ended, WEXITED | WNOHANG | WNOWAIT);
  }
}

}  // namespace

std::vector<std::string> Run(const std::string& test, const std::string& folder, double seconds,
                             Since since) {
  engine::Files::Delete(LogIn(folder));  // it may not get as far as its own
  const pid_t child = StartOwnProcess(test, kFolder, folder);
  if (since == Since::FirstLine) AwaitFirstLine(child, folder);
  std::this_thread::sleep_for(std::chrono::duration<double>(seconds));
  ::kill(child, SIGKILL);
  int status = 0;
  ::waitpid(child, &status, 0);
  EXPECT_TRUE(WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL) << "it ended by itself";
  std::vector<std::string> lines;
  std::istringstream log(engine::Files::Read(LogIn(folder)).value_or(""));
  for (std::string line; std::getline(log, line);) lines.push_back(line);
  return lines;
}

static void KillOne(const Players& players, int number, int kills,
                    const std::function<void(int, const std::vector<std::string>&)>& check) {
  char folder[] = "/tmp/match3-killed-XXXXXX";
  ASSERT_TRUE(::mkdtemp(folder));
  // Seeded with the player's number, so the lengths of the runs repeat from one execution to the
  // next, although the child itself acts differently each time.
  std::mt19937 random{unsigned(number)};
  std::string last = "nothing";
  for (int kill = 0; kill < kills; ++kill) {
    const double seconds = std::uniform_real_distribution(players.shortest, players.longest)(random);
    const auto lines = Run(players.test, folder, seconds, Since::FirstLine);
    if (lines.empty()) continue;
    SCOPED_TRACE("player " + std::to_string(number) + ", kill " + std::to_string(kill) + ", after " + last);
    check(number, lines);
    last = lines.back();
  }
  std::filesystem::remove_all(folder);
}

void KillAgainAndAgain(const Players& players,
                       const std::function<void(int, const std::vector<std::string>&)>& check) {
  const char* wanted = std::getenv("MATCH3_KILLS");
  const int kills = wanted ? std::atoi(wanted) : players.kills;
  // The threads are joined when this goes out of scope, so the references they hold stay valid.
  // With several players `check` is called from several threads at once and has to guard what it
  // shares.
  std::vector<std::jthread> threads;
  for (int number = 0; number < players.count; ++number)
    threads.emplace_back([&, number] { KillOne(players, number, kills, check); });
}

bool Begin() {
  const char* folder = std::getenv(kFolder);
  if (!folder) return false;
  engine::Files::SetPersistentFolder(folder);
  core::Utils::SeedRandom(std::random_device{}());  // it does something else each time
  s_log = ::open(LogIn(folder).c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0644);
  return true;
}

// Nothing stays in a buffer of the process after the call, so a line is kept even when the kill
// follows at once.
void Log(const std::string& line) { ::dprintf(s_log, "%s\n", line.c_str()); }

void PassStep() {
  player::User::Instance().OnFixedUpdate();
  storage::StorageManager::Instance().Update();
  db::PrefsDataBase::SaveWhenDue(engine::Time::Real());
  engine::Loop::RunSteps(1);
  std::this_thread::sleep_for(std::chrono::microseconds(300));
}

}  // namespace tests::KilledProcess
