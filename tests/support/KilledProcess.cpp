#include "support/KilledProcess.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <random>
#include <sstream>
#include <thread>

#include "core/utils/Random.h"
#include "engine/files/Files.h"

namespace tests::KilledProcess {
namespace {

constexpr char kFolder[] = "MATCH3_KILLED_IN";
int s_log = -1;

std::string LogIn(const std::string& folder) { return folder + "/log"; }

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
  const pid_t child = ::fork();
  if (child == 0) {
    ::setenv(kFolder, folder.c_str(), 1);
    ::unsetenv("GTEST_TOTAL_SHARDS");  // else it might be another shard's
    const int nothing = ::open("/dev/null", O_WRONLY);
    ::dup2(nothing, STDOUT_FILENO), ::dup2(nothing, STDERR_FILENO);
    ::execl("/proc/self/exe", "tests", ("--gtest_filter=" + test).c_str(), "--gtest_also_run_disabled_tests",
            nullptr);
    ::_exit(1);
  }
  if (since == Since::FirstLine) AwaitFirstLine(child, folder);
  std::this_thread::sleep_for(std::chrono::duration<double>(seconds));
  ::kill(child, SIGKILL);
  int status = 0;
  ::waitpid(child, &status, 0);
  EXPECT_TRUE(WIFSIGNALED(status)) << "it ended by itself";
  std::vector<std::string> lines;
  std::istringstream log(engine::Files::Read(LogIn(folder)).value_or(""));
  for (std::string line; std::getline(log, line);) lines.push_back(line);
  return lines;
}

bool Begin() {
  const char* folder = std::getenv(kFolder);
  if (!folder) return false;
  engine::Files::SetPersistentFolder(folder);
  core::Utils::SeedRandom(std::random_device{}());  // it does something else each time
  s_log = ::open(LogIn(folder).c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0644);
  return true;
}

void Log(const std::string& line) { ::dprintf(s_log, "%s\n", line.c_str()); }

}  // namespace tests::KilledProcess
