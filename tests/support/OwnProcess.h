#pragma once
// This program again, in a process of its own, for one test that is disabled everywhere else. `name` with `value` is
// added to its environment, all that it writes goes into the file `log`. It ends with the thread that started it.
#include <sys/types.h>

#include <string>

namespace tests {

pid_t StartOwnProcess(const std::string& test, const std::string& name, const std::string& value,
                      const std::string& log = "/dev/null");

}  // namespace tests
