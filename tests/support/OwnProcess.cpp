#include "support/OwnProcess.h"

#include <fcntl.h>
#include <signal.h>
#include <sys/prctl.h>
#include <unistd.h>

#include <vector>

namespace tests {

// Until the program begins, the new process may take no memory: another thread could have held the lock of that.
pid_t StartOwnProcess(const std::string& test, const std::string& name, const std::string& value,
                      const std::string& log) {
  const std::string filter = "--gtest_filter=" + test, added = name + "=" + value;
  const char* const arguments[] = {"tests", filter.c_str(), "--gtest_also_run_disabled_tests",
                                   "--gtest_brief=1", nullptr};
  std::vector<const char*> environment = {added.c_str()};
  for (char** one = environ; *one; ++one) {  // the test might be another shard's
    if (!std::string_view(*one).starts_with("GTEST_TOTAL_SHARDS=")) environment.push_back(*one);
  }
  environment.push_back(nullptr);
  const pid_t child = ::fork();
  if (child != 0) return child;
  ::prctl(PR_SET_PDEATHSIG, SIGKILL);
  const int out = ::open(log.c_str(), O_WRONLY | O_CREAT | O_APPEND, 0644);
  ::dup2(out, STDOUT_FILENO), ::dup2(out, STDERR_FILENO);
  ::execve("/proc/self/exe", const_cast<char**>(arguments), const_cast<char**>(environment.data()));
  ::_exit(1);
}

}  // namespace tests
