#pragma once
// Shares work out among processes: the game has but one board, and one player. Each answers with a plain struct.
//
//   ShareOut<Outcome>(games.size(), [&](size_t i) { return Play(games[i]); }, [&](const Outcome& each) { ... });
//
// Answers come in any order. A process that breaks down takes along what it had still to do.
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <stdexcept>
#include <thread>
#include <type_traits>
#include <vector>

#include "support/TemporaryFolder.h"

namespace tests {

inline size_t WorkerCount() {
  const char* jobs = std::getenv("JOBS");  // where others need the processor, too
  return std::max(1u, jobs ? unsigned(std::atoi(jobs)) : std::thread::hardware_concurrency());
}

template <class Outcome, class Work, class Take>
void ShareOut(size_t count, Work work, Take take) {
  static_assert(std::is_trivially_copyable_v<Outcome>);
  const size_t step = WorkerCount();
  std::vector<int> ends;
  for (size_t first = 0; first < step; ++first) {
    int pipes[2];
    if (pipe(pipes) != 0) throw std::runtime_error("no pipe to a process that works");
    if (fork() != 0) {
      close(pipes[1]);
      ends.push_back(pipes[0]);
      continue;
    }
    close(pipes[0]);
    {
      const TemporaryFolder player;
      for (size_t i = first; i < count; i += step) {
        const Outcome outcome = work(i);
        if (write(pipes[1], &outcome, sizeof outcome) != sizeof outcome) break;
      }
    }
    _exit(0);
  }
  for (int end : ends) {
    Outcome outcome;
    while (read(end, &outcome, sizeof outcome) == sizeof outcome) take(outcome);
    close(end);
  }
  while (wait(nullptr) > 0) {}
}

}  // namespace tests
